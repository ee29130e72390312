#pragma once

#include "engine/scene/component.h"

namespace braxel {

class IGame;

// Base of everything that stands on a board: pieces, markers, lights, arrows. An item in use reacts to the
// end of its game, to new skins and to flips of the board.
class BoardItem : public engine::Component {
public:
    virtual void OnActive(IGame& game);
    virtual void OnInactive();

    bool m_Active = false;  // in use

    void OnDestroy() override { OnInactive(); }

protected:
    virtual void RefreshGameOver() {}
    virtual void RefreshSprite() {}
    virtual void OnBoardFlip();

    engine::Ref<IGame> m_Game;  // may be gone when the scene ends with items still in use

private:
    engine::Connections following_;
};

}  // namespace braxel
