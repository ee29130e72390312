#include "tests/ui/gallery.h"

#include "lobby/developer/gm_panel.h"
#include "player/screens/accounts/enter_name_panel.h"
#include "tests/screens/lobby_visit.h"

namespace braxel {
namespace {

// A signed-in player opens every panel.
class ScreenGallery : public LobbyVisit, public testing::WithParamInterface<Shown> {
protected:
    ScreenGallery() {
        engine::AudioDevice::UseSilence();
        const char* moves = "1. e4 d5 2. exd5 Qxd5 3. Nc3 Qxg2 4. Bxg2 Nc6 5. Bxc6+ bxc6";
        for (int id = 1; id < 3; ++id) *running.add_gamelist() = Game(id, protodata::FRIEND, moves);
        auto& lost = *finished.add_gamelist() = Game(9, protodata::FRIEND, "1. f3 e5 2. g4 Qh4#");
        lost.set_outcome(protodata::BLCAK_CHECKMATE);
    }
};

TEST_P(ScreenGallery, Opens) {
    Login({&running, &finished, &settings});
    ShowInThreeShapes(driver, GetParam());
}

template <class T>
T& Open(const char* name) {
    return *PanelMgr::Instance().OpenPanel<T>(name);
}

const Shown kShown[] = {
    {"Lobby",
     [](engine::Driver& driver) {
         const engine::Object& page = Open<LobbyPanel>("LobbyPanel").m_PlayPage->GetObject();
         driver.StepSeconds(0.2);
         driver.Tap(*page.Find("m_Content/m_GameListParent")->Child(0).Find("m_OpponentLevel"));
     }},
    {"LobbyFinishedGame",
     [](engine::Driver& driver) {
         LobbyPanel& lobby = Open<LobbyPanel>("LobbyPanel");
         driver.StepSeconds(0.2);
         lobby.m_ScrollView->SetVerticalNormalizedPosition(0);
         driver.StepSeconds(0.2);
         const engine::Object& page = lobby.m_PlayPage->GetObject();
         driver.Tap(*page.Find("m_Content/m_HistoryListParent")->Child(0).Find("m_OpponentLevel"));
     }},
    {"EnterName", [](auto&) { Open<EnterNamePanel>("EnterNamePanel").SetDefaultRandomName(); }},
    {"Developer", [](auto&) { Open<GMPanel>("GMPanel"); }},
};

INSTANTIATE_TEST_SUITE_P(Panels, ScreenGallery, testing::ValuesIn(kShown),
                         [](const auto& shown) { return std::string(shown.param.name); });

}  // namespace
}  // namespace braxel
