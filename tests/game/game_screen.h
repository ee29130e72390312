#pragma once

#include <memory>

#include "chess/game/game_mgr.h"
#include "chess/game/game_variants.h"
#include "framework/scenes/scene_mgr.h"
#include "tests/game/fake_board.h"

namespace braxel {

// The screen of a game without pictures, which opens immediately.
class GameScreen : public GamePlay {
public:
    explicit GameScreen(GamePtr record) : record_(std::move(record)) {}

    void Start(GameLive live) {
        switch (record_->GameType) {
            case protodata::SLOW:
            case protodata::FAST:
                return Start<FastGame>(live);
            case protodata::FRIEND:
                return Start<FriendGame>(live);
            case protodata::FRIENDAI:
                return Start<FriendAIGame>(live);
            default:
                return Start<SquadGame>(live);
        }
    }
    void PlayExitAnimation(std::function<void()>) override { ++exits; }

    static GameScreen* Current() { return static_cast<GameScreen*>(GameMgr::Instance().Service()); }

    FakeBoard board;
    FakePanel panel;
    int exits = 0;

private:
    template <class Kind>
    struct WithFakePanel : Kind {
        WithFakePanel(GameScreen& screen, GamePtr record)
            : Kind(screen.board, std::move(record), screen), panel(screen.panel) {}
        void InitPanel() override { this->m_GamePanel = &panel; }
        FakePanel& panel;
    };

    template <class Kind>
    void Start(GameLive live) {
        m_Game = std::make_unique<WithFakePanel<Kind>>(*this, record_);
        if (live == GameLive::Playing) return m_Game->SetActive(false);
        m_Game->InitBoard();
        m_Game->LookFront();
    }

    GamePtr record_;
};

class GameScene : public Scene {
public:
    void Entry(const SceneParam& param) override {
        const auto& game = dynamic_cast<const SceneGameParam&>(param);
        auto screen = std::make_unique<GameScreen>(GameMgr::FindGame(game.m_UId, game.m_Live));
        GameScreen& entered = *screen;
        GameMgr::Instance().SetService(std::move(screen));
        entered.Start(game.m_Live);
    }
    void Exit() override { GameMgr::Instance().DisposeGame(); }
};

}  // namespace braxel
