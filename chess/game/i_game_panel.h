#pragma once

#include <functional>

namespace braxel {

class IGame;

// The panel around the board, as a game uses it. The game opens it below the scene's canvas.
class IGamePanel {
public:
    using Action = std::function<void()>;

    virtual ~IGamePanel() = default;

    virtual void Init(IGame& game) = 0;  // called before its first frame
    virtual void Dispose() = 0;

    // Replaces the buttons by a bar, until one of its two buttons is pressed or the game needs no answer any
    // more.
    virtual void SetMoveConfirm(Action onConfirm, Action onBack) = 0;
    virtual void SetPreMoveConfirm(Action onConfirm, Action onBack) = 0;
    virtual void CancelConfirm() = 0;
    virtual void OnBackBtn() = 0;  // does the same as the back button
    virtual void DoCofirmShake() = 0;

    virtual void ShowClockStartAnim() = 0;
    virtual float SelfClockY() const = 0;  // world heights
    virtual float OpponentClockY() const = 0;

    virtual void SelfSendEmote(int emote) = 0;
    virtual void OpponentSendEmote(int emote) = 0;
};

}  // namespace braxel
