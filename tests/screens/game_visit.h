#pragma once

#include "board/board.h"
#include "chess/game/game_mgr.h"
#include "engine/audio/audio_device.h"
#include "tests/screens/lobby_visit.h"

namespace braxel {

// A game against a friend, shown on the screen.
class GameVisit : public LobbyVisit {
protected:
    static constexpr std::int64_t kGame = 5;

    GameVisit() {
        engine::AudioDevice::UseSilence();
        StartBoard();
        server.onRequest = [this, answer = server.onRequest](const FakeServer::Request& request) {
            sent.push_back(request.messageId);
            answer(request);
        };
    }
    ~GameVisit() override { GameMgr::Instance().DisposeGame(); }

    void Play(protodata::GameType type = protodata::FRIEND) {
        protodata::GameInfoData& game = *running.add_gamelist() =
            Game(kGame, type, "1. e4 e5 2. Nf3 Nc6 3. Bb5");
        game.set_waitouttime(TimeMgr::Instance().TimeStamp() + 3000);
        game.set_ideabuttonstatus(true);
        Login({&running, &finished, &settings});
        GameMgr::Instance().EnterGame(kGame, GameLive::Playing);
        driver.StepSeconds(0.5);
        sent.clear();
    }

    std::vector<int> sent;
};

}  // namespace braxel
