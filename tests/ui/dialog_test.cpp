#include "tests/ui/screen.h"
#include "ui/panels/loading_panel.h"
#include "ui/panels/single_confirm_pop_panel.h"
#include "ui/panels/ui_type_choose_panel.h"
#include "ui/panels/ui_util.h"

namespace braxel {
namespace {

class Dialogs : public Screen {
protected:
    PanelMgr& panels = PanelMgr::Instance();
};

TEST_F(Dialogs, OnlyADifferentChoiceIsReported) {
    std::vector<int> chosen;
    for (const char* choice : {"World", "Local"}) {
        Open<UITypeChoosePanel>("UITypeChoosePanel").SetInfo(0, {}, [&](int type) {
            chosen.push_back(type);
        });
        driver.StepSeconds(0.3);
        driver.Tap(std::string("/Canvas/PanelLayer/UITypeChoosePanel/m_Back/") + choice);
        driver.StepSeconds(0.3);
        EXPECT_FALSE(panels.HasPanel("UITypeChoosePanel"));
    }
    EXPECT_THAT(chosen, testing::ElementsAre(2));
}

TEST_F(Dialogs, ANoticeCanBeDraggedAway) {
    int confirmed = 0, cancelled = 0;
    Open<SingleConfirmPopPanel>("SingleConfirmPopPanel", PanelLayer::Tip)
        .SetData(
            "Your turn", 1, "Play", [&] { ++confirmed; }, [&] { ++cancelled; });
    driver.StepSeconds(0.8);
    const engine::Vec2 place = {
        300, engine::ScreenPosition(driver.Find("/Canvas/TipLayer/SingleConfirmPopPanel/m_CloseCtrl")).y};
    driver.Drag(place, place + engine::Vec2(0, 100));
    driver.StepSeconds(0.3);
    EXPECT_FALSE(panels.HasPanel("SingleConfirmPopPanel"));
    EXPECT_EQ(confirmed, 0);
    EXPECT_EQ(cancelled, 1);
}

TEST_F(Dialogs, ANoticeDoesNotBlockTheScreen) {
    engine::Object& button =
        Build("<use template='UIPrefab/Common/YellowButton' name='Below' anchor='0.5 0.5'/>");
    int taps = 0;
    button.Get<engine::Button>()->onClick.Add([&] { ++taps; });
    Open<SingleConfirmPopPanel>("SingleConfirmPopPanel", PanelLayer::Tip).SetData("Your turn", 0, "Play");
    driver.StepSeconds(0.4);
    driver.Tap(button);
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(panels.HasPanel("SingleConfirmPopPanel"));
    driver.StepSeconds(6);
    EXPECT_FALSE(panels.HasPanel("SingleConfirmPopPanel"));  // it closes by itself
}

TEST_F(Dialogs, AToolTipStaysOnTheScreenAndPointsAtItsPlace) {
    engine::Object& place = Build("<object name='Place' anchor='1 0.5' position='-100 0' size='10 10'/>");
    const auto tip = UIUtil::ShowTopLayerToolTip(place, ShowContentPos::LowerMid,
                                                 "Win three games in a row to open this chest");
    driver.StepSeconds(0.6);
    const auto corners = tip->GetObject().Find("Root/m_TranBg")->GetRect().WorldCorners();
    EXPECT_LE(tip->GetRect().ToLocal(corners[2]).x, tip->GetRect().GetArea().Max().x);
    EXPECT_NEAR(engine::ScreenPosition(*tip->GetObject().Find("Root/m_TranBg/m_RectArrow")).x,
                engine::ScreenPosition(place).x, 1);
}

TEST_F(Dialogs, ANoticeCanOpenTheNextOne) {
    const auto open = [](const char* tip, std::function<void()> onConfirm) {
        Open<SingleConfirmPopPanel>("SingleConfirmPopPanel", PanelLayer::Tip)
            .SetData(tip, 0, "OK", std::move(onConfirm));
    };
    open("first", [&] { open("second", {}); });
    driver.StepSeconds(0.4);
    driver.Tap("/Canvas/TipLayer/SingleConfirmPopPanel/m_CloseCtrl/m_YellowConfirmBtn");
    driver.StepSeconds(1);
    const auto& bubble = driver.Find("/Canvas/TipLayer/SingleConfirmPopPanel/m_CloseCtrl");
    EXPECT_EQ(bubble.Find<engine::Label>("m_TipText")->Text(), "second");
}

TEST_F(Dialogs, LoadingEndsWithItsTimeline) {
    LoadingPanel& loading = Open<LoadingPanel>("LoadingPanel", PanelLayer::Tutorial);
    loading.SetProgress(0.99f);
    panels.OpenPanel("DisconnectPanel", PanelLayer::Tutorial);
    driver.StepSeconds(11);
    driver.Tap("/CanvasOverlay/DisconnectPanel/m_PopUpRoot/m_BtnRelogin");  // nothing covers it
    EXPECT_TRUE(panels.HasPanel("LoadingPanel"));
    loading.SetProgress(1);
    loading.Restart();
    driver.StepSeconds(5);
    EXPECT_TRUE(panels.HasPanel("LoadingPanel"));
    loading.SetProgress(1);
    driver.StepSeconds(3);
    EXPECT_FALSE(panels.HasPanel("LoadingPanel"));
}

}  // namespace
}  // namespace braxel
