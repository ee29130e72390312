#include "engine/ui/input_field.h"
#include "tests/ui/screen.h"
#include "ui/kit/price_tag.h"
#include "ui/kit/tabs.h"
#include "ui/kit/waiting_button.h"
#include "ui/panels/question.h"

namespace braxel {
namespace {

class Kit : public Screen {
protected:
    void Tap(engine::Object& object) {
        driver.Step();
        driver.Tap(engine::ScreenPosition(object));
    }
    static engine::Object& Use(const std::string& part, const std::string& inside = "") {
        return Build("<object name='Place'><use template='UIPrefab/Common/" + part + "' name='Part'>" +
                     inside + "</use><object name='First'/><object name='Second'/></object>")
            .Child(0);
    }

    PanelMgr& panels = PanelMgr::Instance();
};

TEST_F(Kit, TabsSwitchTheirPages) {
    engine::Object& object = Use("Tabs",
                                 "<use template='UIPrefab/Common/TabItem' name='A'/>"
                                 "<use template='UIPrefab/Common/TabItem' name='B'/>");
    Tabs& tabs = *object.Get<Tabs>();
    const auto first = object.Parent()->Find("First"), second = object.Parent()->Find("Second");
    std::vector<int> told;
    tabs.onTab.Add([&](int tab) { told.push_back(tab); });
    tabs.SetPages({first, second});
    EXPECT_TRUE(first->IsActive() && !second->IsActive());
    const engine::Label& caption = *object.Find<engine::Label>("B/Content/Label");
    const engine::Color plain = caption.GetColor();
    for (int i = 0; i < 2; ++i) Tap(*object.Find("B"));
    EXPECT_TRUE(!first->IsActive() && second->IsActive());
    EXPECT_NE(caption.GetColor(), plain);
    tabs.Choose(0);
    EXPECT_EQ(caption.GetColor(), plain);
    EXPECT_THAT(told, testing::ElementsAre(1, 0));
}

TEST_F(Kit, AWaitingButtonIgnoresTaps) {
    engine::Object& object = Use("YellowButton");
    int taps = 0, sounds = 0;
    object.Get<engine::Button>()->onClick.Add([&] { ++taps; });
    engine::Connections listening;
    listening += engine::AudioDevice::Get().onPlay.Add([&](const std::string&) { ++sounds; });
    for (const bool waiting : {true, false}) {
        object.Get<WaitingButton>()->SetWaiting(waiting);
        Tap(object);
        EXPECT_EQ(taps, waiting ? 0 : 1);
        EXPECT_EQ(sounds, taps);
        driver.StepSeconds(0.5);  // the next tap is no double click
    }
}

TEST_F(Kit, APressedButtonShrinksTowardsItsCentre) {
    engine::Object& object = Build(
        "<image name='Corner' anchor='0 0' pivot='0 0' position='200 300' size='400 "
        "200'><ButtonScaleEx/></image>");
    const engine::Vec2 place = object.GetRect().AnchoredPosition();
    const auto corners = [&] { return object.GetRect().WorldCorners(); };
    driver.Step();
    const auto before = corners();
    driver.Press(engine::ScreenPosition(object));
    driver.StepSeconds(0.3f);
    const auto pressed = corners();
    EXPECT_GT(pressed[0].x, before[0].x);
    EXPECT_NEAR(pressed[0].x + pressed[2].x, before[0].x + before[2].x, 0.01f);
    EXPECT_NEAR(pressed[0].y + pressed[2].y, before[0].y + before[2].y, 0.01f);
    driver.Release();
    driver.StepSeconds(0.3f);
    EXPECT_EQ(object.GetRect().AnchoredPosition(), place);
}

TEST_F(Kit, ABoughtOfferCannotBeBoughtAgain) {
    engine::Object& object = Use("PriceButton");
    int taps = 0;
    object.Get<engine::Button>()->onClick.Add([&] { ++taps; });
    object.Get<PriceTag>()->ShowBought();
    Tap(object);
    EXPECT_EQ(taps, 0);
    object.Get<PriceTag>()->ShowPrice(100001, 12345);
    Tap(object);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(object.Find<engine::Label>("CurrencyRoot/Amount")->Text(), "12.3k");
}

TEST_F(Kit, OnlyConfirmingRunsTheAction) {
    for (const std::string answer : {"m_CancelBtn", "m_ConfirmBtn"}) {
        engine::Object& object = Build(
            "<object name='Asking' fill='parent'><PopUpCard/><use template='UIPrefab/Common/Backdrop' "
            "name='m_GreyBack'/><use template='UIPrefab/Common/Question' name='m_Back'/></object>");
        int done = 0;
        object.Find<Question>("m_Back")->Ask("Leave?", "", "Leave", [&] { ++done; });
        driver.StepSeconds(0.7);
        const engine::Ref<engine::Object> asking = &object;
        Tap(*object.Find("m_Back/Buttons/" + answer));
        EXPECT_EQ(done, 0) << "before the card is gone";
        driver.StepSeconds(0.5);
        EXPECT_FALSE(asking);
        EXPECT_EQ(done, answer == "m_ConfirmBtn" ? 1 : 0);
    }
}

TEST_F(Kit, TheClearButtonEmptiesASearchField) {
    engine::Object& object = Use("SearchField");
    engine::InputField& field = *object.Get<engine::InputField>();
    const auto cross = object.Find("ClearBtn");
    field.SetText("Mar");
    ASSERT_TRUE(cross->IsActive());
    Tap(*cross);
    EXPECT_EQ(field.Text(), "");
    EXPECT_FALSE(cross->IsActive());
}

}  // namespace
}  // namespace braxel
