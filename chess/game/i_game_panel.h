#pragma once

#include <functional>

namespace braxel {

class IGame;

// What a game asks of the panel around its board, which it opens below the scene's canvas.
class IGamePanel {
public:
    using Action = std::function<void()>;

    virtual ~IGamePanel() = default;

    virtual void Init(IGame& game) = 0;  // before its first frame
    virtual void Dispose() = 0;

    // A bar instead of the buttons, until one of its two is pressed or the game needs no answer any more.
    virtual void SetMoveConfirm(Action onConfirm, Action onBack) = 0;
    virtual void SetPreMoveConfirm(Action onConfirm, Action onBack) = 0;
    virtual void CancelConfirm() = 0;
    virtual void OnBackBtn() = 0;  // as if the player had pressed it
    virtual void DoCofirmShake() = 0;

    virtual void ShowClockStartAnim() = 0;
    virtual float SelfClockY() const = 0;  // world heights
    virtual float OpponentClockY() const = 0;

    virtual void SelfSendEmote(int emote) = 0;
    virtual void OpponentSendEmote(int emote) = 0;
};

}  // namespace braxel
