#pragma once

#include <set>

#include "economy/earnings/earned_rewards.h"
#include "economy/economy.h"
#include "lobby/lobby.h"
#include "lobby/lobby_panel.h"
#include "onboarding/tutorial_manager.h"
#include "social/social.h"
#include "tests/game/signed_in.h"
#include "ui/panels/panel_mgr.h"
#include "ui/ui.h"

namespace braxel {

// A signed-in player with the lobby on the screen.
class LobbyVisit : public SignedIn {
protected:
    LobbyVisit() {
        engine::Resources::Get().SetRoot(PACK_DIR);
        StartSocial();
        StartEconomy();
        StartLobby();
        // Earlier tests in the same process may have changed these.
        EarnedRewards::Get() = {};
        TutorialManager::EvaluateTutorialVersion();
        server.onRequest = [this, toTest = server.onRequest](const FakeServer::Request& request) {
            if (answeredByTest.contains(request.messageId)) return toTest(request);
            server.Send(request.clientMessageId, request.messageId + 1, {});
        };
        settings.mutable_data()->set_osnotificationsswitch(true);
        account.mutable_userdata()->set_nickname("Ada");
        account.mutable_userdata()->set_coins(1000);
        account.mutable_userdata()->set_diamonds(50);
        account.mutable_userdata()->set_bosstier(7);
        account.mutable_userdata()->set_bossstage(1);
    }

    static protodata::GameInfoData Game(std::int64_t id, protodata::GameType type, const std::string& pgn) {
        protodata::GameInfoData game;
        game.set_uid(id);
        game.set_gametype(type);
        game.set_pgn(pgn);
        game.set_whiteuseruid(kUid);
        game.set_blackuseruid(100 + id);
        game.set_blackusername("Opponent " + std::to_string(id));
        game.set_timeconfigcid(1);
        return game;
    }

    void Enter() {
        Login({&running, &finished, &settings});
        SceneMgr::Instance().EntryScene(ESceneType::LOBBY, SceneLobbyParam(false));
        driver.StepSeconds(0.3);
    }

    static LobbyPanel& Lobby() { return *PanelMgr::Instance().GetPanel<LobbyPanel>("LobbyPanel"); }
    static PlayPageCtrl& Page() { return *Lobby().m_PlayPage; }
    static engine::Object& Part(const char* path) { return *Page().GetObject().Find(path); }
    static std::string Text(const engine::Object& object, const char* path) {
        return object.Find<engine::Label>(path)->Text();
    }

    std::set<int> answeredByTest;
    protodata::S2C_9_get_game_list running;
    protodata::S2C_33_get_game_history finished;
    protodata::S2C_105_get_system_setting settings;
};

}  // namespace braxel
