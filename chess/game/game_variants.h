#pragma once

#include <memory>

#include "chess/game/chess_game.h"

namespace braxel {

// Creates the kind of game that fits the record. A game whose reward has arrived opens for analysis.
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

// Nothing can be moved before the server has started the clock.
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

// Returns the running game, except the one on the screen, in which the player has the least time for the next
// move. Null if no game waits for the player.
GamePtr FindWaitingGame();

// After a move it offers the player the other games that wait for one.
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
