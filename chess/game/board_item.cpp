#include "chess/game/board_item.h"

#include "chess/game/board_geometry.h"
#include "chess/game/i_game.h"
#include "engine/anim/tween.h"
#include "engine/scene/transform.h"

namespace braxel {

void BoardItem::OnActive(IGame& game) {
    m_Game = &game;
    following_ += game.onGameFinish.Add(this, [this] { RefreshGameOver(); });
    following_ += game.onRefreshSprite.Add(this, [this] { RefreshSprite(); });
    following_ += game.onBoardFlip.Add(this, [this] { OnBoardFlip(); });
}

void BoardItem::OnInactive() {
    engine::Tween::CompleteOn(this);
    following_.DisconnectAll();
}

void BoardItem::OnBoardFlip() {
    engine::Transform& transform = GetTransform();
    transform.SetLocalPosition(
        Geometry::PointFromGrid(Geometry::GridFromPoint(transform.LocalPosition()).Revert()));
}

}  // namespace braxel
