#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "board/intro/piece_animation_utility.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"

namespace braxel {

class IBoard;
class IGame;
class IPlayer;
class MovablePiece;

// Animates the pieces: they fall onto the board when a game begins, and leave it at the end. The animation
// uses copies, and hides the real pieces.
class ChessGameAnimationManager : public engine::Component {
public:
    using Callback = std::function<void()>;

    // For games in the start position. The callback is called at the end, or when a tap anywhere skips the
    // animation. Does nothing while it is running.
    void PlayIntroAnimation(IGame& game, IBoard& board, Callback callback);
    void SkipChessBoardEnterAnimation();
    bool IsPlayingIntroAnimation() const { return _playChessBoardEnterAnimationCo.IsRunning(); }

    // The winner's pieces leave first, and a defeated king last.
    void PlayOutroAnimation(IGame& game, IBoard& board, Callback callback);

    void OnUpdate() override;

private:
    // The order in which the pieces fall. Each list begins on the player's side: back rank, pawns, the
    // opponent's pawns and back rank, each from file a to h.
    struct Interval : engine::Fields {
        int framesToWait = Value("framesToWait", 1);
        std::vector<int> piecesToPlay = Value("piecesToPlay", std::vector<int>());
    };

    void Begin(IGame& game, IBoard& board, Callback callback);
    void AddCopy(const MovablePiece& piece, const char* state);
    engine::Routine Intro();
    void EndIntro();
    engine::Routine Outro();
    void RemoveCopies();

    std::shared_ptr<const engine::Template> pieceAnimationPrefab =
        Value("pieceAnimationPrefab", std::shared_ptr<const engine::Template>());
    int framesPerSecond = Value("framesPerSecond", 30);
    engine::Records<Interval> intervals = List("interval");
    float timeBetweenPiecesExit = Value("timeBetweenPiecesExit", 0.04f);

    engine::Ref<IGame> _game;
    engine::Ref<IBoard> _board;
    Callback _callback;
    std::vector<engine::Ref<PieceAnimationUtility>> _pieceAnimationUtilities;
    engine::RoutineHandle _playChessBoardEnterAnimationCo;
};

}  // namespace braxel
