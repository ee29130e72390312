#include "engine/data/files.h"
#include "engine/scene/component_types.h"
#include "engine/testing/temp_folder.h"
#include "tests/ui/screen.h"
#include "ui/panels/bounce_close_ctrl.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {
namespace {

std::string heard;

class TestPanel : public engine::Component, public IInterruptiblePanel {
public:
    int state = 0;

    void OnPause() override { heard += GetObject().Name() + " paused "; }
    void OnResume() override { heard += GetObject().Name() + " resumed "; }
    void OnQuit() override {}
    void OnDestroy() override { PanelMgr::Instance().RemoveInterruptiblePanel(this); }
};
REGISTER_COMPONENT(TestPanel);

constexpr const char* kCard =
    "<object fill='parent'><TestPanel/><PopUpCard/>"
    "<image name='m_GreyBack' fill='parent' sprite='white'/>"
    "<object name='m_Back' anchor='0.5 0' pivot='0.5 0' size='1080 900'><BounceCloseCtrl/>"
    "<object name='Yes' size='300 100'><PointerArea/><Button/></object></object></object>";

class Panels : public Screen {
protected:
    Panels() : Screen(MakePack()) {}

    static const std::filesystem::path& MakePack() {
        static const engine::TempFolder made;
        const std::filesystem::path real = PACK_DIR;
        for (const char* file : {"UtilPrefab/Canvas.xml", "UtilPrefab/CanvasOverlay.xml",
                                 "UtilPrefab/Audio.xml", "theme.json"}) {
            engine::ReplaceFile(made / file, engine::ReadFile(real / file));
        }
        for (const char* name : {"A", "B", "ProfilePanel", "Tutorial/TutorialPanel"}) {
            engine::ReplaceFile(made / "UIPrefab" / (name + std::string(".xml")), kCard);
        }
        return made;
    }

    PanelMgr& panels = PanelMgr::Instance();
};

TEST_F(Panels, OpeningAPanelAgainShowsTheExistingOne) {
    TestPanel& a = Open<TestPanel>("A");
    a.state = 7;
    TestPanel& b = Open<TestPanel>("B");
    EXPECT_FALSE(panels.IsActive<TestPanel>("A"));
    EXPECT_TRUE(panels.IsActive<TestPanel>("B"));

    panels.SetPanelActive("A", false);
    EXPECT_EQ(panels.GetPanel<TestPanel>("A")->state, 7);
    EXPECT_EQ(&Open<TestPanel>("A", PanelLayer::Tip), &a);
    EXPECT_EQ(a.GetObject().Path(), "/Canvas/PanelLayer/A");
    EXPECT_TRUE(panels.IsActive<TestPanel>("A"));

    panels.ClosePanel("A");
    panels.ClosePanel("A");
    EXPECT_FALSE(panels.HasPanel("A"));
    EXPECT_FALSE(panels.GetPanel<TestPanel>("A"));
    EXPECT_TRUE(panels.IsActive<TestPanel>("B"));
    EXPECT_THROW(panels.OpenPanel("Nothing"), std::runtime_error);
    EXPECT_FALSE(panels.HasPanel("Nothing"));
    EXPECT_EQ(&b, panels.GetPanel<TestPanel>("B").Get());
}

TEST_F(Panels, ClosingAllKeepsTheProfileAndARunningTutorial) {
    const auto openAll = [&] {
        for (const char* name : {"A", "ProfilePanel", "Tutorial/TutorialPanel"}) panels.OpenPanel(name);
    };
    openAll();
    LocalPlayer::Get().isTutorialActive = true;
    panels.CloseAllPanel();
    EXPECT_FALSE(panels.HasPanel("A"));
    EXPECT_TRUE(panels.HasPanel("ProfilePanel"));
    EXPECT_TRUE(panels.HasPanel("Tutorial/TutorialPanel"));
    LocalPlayer::Get().isTutorialActive = false;
    panels.CloseAllPanel();
    EXPECT_TRUE(panels.HasPanel("ProfilePanel"));
    EXPECT_FALSE(panels.HasPanel("Tutorial/TutorialPanel"));
}

TEST_F(Panels, OnlyTheLastPanelIsNotifiedOfAPause) {
    heard.clear();
    Open<TestPanel>("A");
    Open<TestPanel>("B");
    driver.Pause();
    panels.ClosePanel("A");
    driver.Resume();
    panels.ClosePanel("B");
    driver.Pause();
    EXPECT_EQ(heard, "B paused B resumed ");
}

// A second tap on "Yes" would accept twice. A panel that was opened in the meantime must not be closed with
// the old one.
TEST_F(Panels, AClosingCardIgnoresTapsAndIsNotReused) {
    PopUpCard& card = *Open<TestPanel>("A").GetObject().Get<PopUpCard>();
    int accepted = 0, ended = 0;
    const engine::Ref<engine::Button> yes = card.GetObject().Find<engine::Button>("m_Back/Yes");
    yes->onClick.Add([&] {
        ++accepted;
        card.Close([&] { ++ended; });
    });
    driver.StepSeconds(0.7);
    const engine::Vec2 place = engine::ScreenPosition(yes->GetObject());
    driver.Tap(place);
    driver.Tap(place);
    EXPECT_EQ(accepted, 1);

    TestPanel& fresh = Open<TestPanel>("A");
    EXPECT_NE(&fresh.GetObject(), &card.GetObject());
    driver.StepSeconds(0.5);
    EXPECT_FALSE(yes);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(panels.GetPanel<TestPanel>("A").Get(), &fresh);
}

TEST_F(Panels, ACardCanBePulledDownToCloseIt) {
    const struct {
        float pull;
        bool tutorial, closes;
    } cases[] = {{150, false, false}, {151, false, true}, {400, true, false}};
    for (const auto& c : cases) {
        panels.OpenPanel("A");
        driver.StepSeconds(0.7);
        const engine::Rect& card = driver.Find("/Canvas/PanelLayer/A/m_Back").GetRect();
        const float rest = card.AnchoredPosition().y;
        LocalPlayer::Get().isTutorialActive = c.tutorial;
        driver.Drag({540, 700}, {540, 700 - c.pull});
        driver.StepSeconds(0.3);
        EXPECT_EQ(panels.HasPanel("A"), !c.closes) << c.pull;
        if (!c.closes) {
            EXPECT_EQ(card.AnchoredPosition().y, rest) << c.pull;
        }
        LocalPlayer::Get().isTutorialActive = false;
    }
}

}  // namespace
}  // namespace braxel
