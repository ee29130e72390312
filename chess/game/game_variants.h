#pragma once

#include <memory>

#include "chess/game/chess_game.h"

namespace braxel {

// The kind that fits the record. Once the reward is there, every game is one to analyse.
std::unique_ptr<ChessGame> MakeGame(IBoard& board, GamePtr entity, GamePlay& play);

class AnalysisGame : public ChessGame {
public:
    using ChessGame::ChessGame;

protected:
    const char* PanelTemplate() const override { return "UIPrefab/EndGameAnalysisPanel"; }
};

class BossGame : public ChessGame {
public:
    using ChessGame::ChessGame;

protected:
    const char* PanelTemplate() const override { return "UIPrefab/LiveGamePanel"; }
};

// Nothing moves before the server has started the clock.
class LiveGame : public ChessGame {
public:
    using ChessGame::ChessGame;

    void ClickBoard(engine::Vec3 point) override;
    bool IsCanDrag(MovablePiece& piece) override;

protected:
    const char* PanelTemplate() const override { return "UIPrefab/LiveGamePanel"; }
};

class SlowGame : public LiveGame {
public:
    using LiveGame::LiveGame;
};

class FastGame : public LiveGame {
public:
    using LiveGame::LiveGame;
};

class SquadGame : public ChessGame {
public:
    using ChessGame::ChessGame;

protected:
    const char* PanelTemplate() const override { return "UIPrefab/TurnFriendGamePanel"; }
};

// The running game with the least time for the player's next move, besides the one on the screen. Empty when
// none waits.
GamePtr FindWaitingGame();

// After the player's move it offers the other games that wait for one.
class FriendGame : public ChessGame {
public:
    using ChessGame::ChessGame;

protected:
    const char* PanelTemplate() const override { return "UIPrefab/TurnFriendGamePanel"; }
    void OnSelfMoved() override;
};

class FriendAIGame : public FriendGame {
public:
    using FriendGame::FriendGame;

protected:
    const char* PanelTemplate() const override { return "UIPrefab/TurnFriendAIGamePanel"; }
};

}  // namespace braxel
