#pragma once

#include "board/view/board_ctrl.h"
#include "engine/scene/scenes.h"
#include "tests/screens/fake_game.h"
#include "tests/ui/screen.h"

namespace braxel {

inline constexpr const char* kStart = "rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1";

inline Coord Square(const std::string& name) {
    return {name[0] - 'a', name[1] - '1'};
}

// The scene with a board, and a fake game without a server.
class BoardScreen : public Screen {
protected:
    ~BoardScreen() override { GameMgr::Instance().DisposeGame(); }

    void Open(const std::string& fen = kStart, int selfColor = Piece::White) {
        GameMgr::Instance().DisposeGame();
        auto play = std::make_unique<FakePlay>(selfColor);
        engine::Scenes::Get().Load("Game");
        driver.Step(3);
        FakePlay& shown = *play;
        GameMgr::Instance().SetService(std::move(play));
        shown.OnSceneLoaded();
        Game().Start(fen);
        driver.StepSeconds(0.3);
    }

    static FakeGame& Game() { return static_cast<FakeGame&>(GameMgr::Instance().Game()); }
    static BoardCtrl& Board() { return engine::Driver::Find<BoardCtrl>("/Board"); }
    static MovablePiece& PieceOn(const std::string& square) {
        return *Board().Pieces()[static_cast<std::size_t>(Square(square).SquareIndex())];
    }
    static engine::Vec2 At(const std::string& square) {
        return Board().BoardCamera().WorldToScreen(Position(Square(square)));
    }
    void Tap(const std::string& square) {
        driver.Tap(At(square));
        driver.StepSeconds(0.02);
    }
};

}  // namespace braxel
