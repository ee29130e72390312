#pragma once

#include "economy/screens/collection/stuff_page_ctrl.h"
#include "tests/screens/collected.h"
#include "tests/screens/lobby_visit.h"

namespace braxel {

// The lobby's collection page.
class CollectionPage : public LobbyVisit {
protected:
    void Login() {
        LobbyVisit::Login(
            {&running, &finished, &settings, &collected.skins, &collected.used, &collected.saved});
    }
    void Enter(StuffPageCtrl::SelectPage tab) {
        PanelMgr::Instance().OpenPanel<LobbyPanel>("LobbyPanel");
        driver.StepSeconds(0.2);
        Page().Get<StuffPageCtrl>()->Select(tab);  // before the page was ever shown
        LobbyPanel::GoTo(PageType::Stuff);
        driver.StepSeconds(1);
    }
    static engine::Object& Page() { return Lobby().Page(PageType::Stuff); }
    static engine::Object& Panel(const char* name) {
        return PanelMgr::Instance().GetPanel<engine::Component>(name)->GetObject();
    }

    Collected collected;
};

}  // namespace braxel
