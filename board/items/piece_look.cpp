#include "board/items/piece_look.h"

#include "chess/game/i_game.h"
#include "chess/rules/piece.h"
#include "framework/config/look_ups.h"
#include "ui/kit/ui_load.h"

namespace braxel {
namespace {

// The picture of a toppled king is smaller than those of standing pieces.
constexpr float kDefeatScale = 1.7f;

PieceSet SetOf(const IPlayer& player, int color) {
    if (color == Piece::White) return {player.WhitePieceID(), player.WhitePiecePhase()};
    return {player.BlackPieceID(), player.BlackPiecePhase()};
}

void PlaceSprite(engine::SpriteRenderer& picture, engine::Vec3 position, float scale) {
    picture.GetTransform().SetLocalPosition(position);
    picture.GetTransform().SetLocalScale(scale);
}

}  // namespace

PieceSet ShownSet(const PieceLook& look, IGame& game) {
    switch (game.PieceSkinMode()) {
        case PieceSkinShowMode::Self:
            return SetOf(game.SelfPlayer(), look.color);
        case PieceSkinShowMode::Opponent:
            return SetOf(game.OpponentPlayer(), look.color);
        default:
            return {look.skin, look.phase};
    }
}

bool PiecePictures::Show(const PieceLook& look, IGame& game) const {
    const bool hasSkin = game.PieceSkinMode() != PieceSkinShowMode::None;
    skin.GetObject().SetActive(hasSkin);
    shadow.GetObject().SetActive(hasSkin);
    flat.GetObject().SetActive(!hasSkin);
    flat.SetSprite(look.isPremoved ? UILoad::GetPieceOriginPremoveSprite(look.type, look.color)
                                   : UILoad::GetPieceOriginSprite(look.type, look.color));

    // Also used when skins are off, since a dragged piece always shows its skin.
    const PieceSet set = ShownSet(look, game);
    const PieceSkin& row = GetPieceSkinConfig(set.skin, set.phase);
    const engine::Vec3 position{row.offestX, look.type == Piece::Pawn ? row.pawnOffestY : row.offestY, 0};
    const float scale = look.isDefeated ? kDefeatScale : row.scale;
    PlaceSprite(skin, position, scale);
    PlaceSprite(shadow, position, scale);
    skin.SetSprite(look.isDefeated ? UILoad::GetDefeatKingSprite(set.skin, set.phase)
                                   : UILoad::GetPieceSprite(look.type, set.skin, set.phase));
    shadow.SetSprite(look.isDefeated ? UILoad::GetDefeatKingShadow(set.skin, set.phase)
                                     : UILoad::GetPieceShadow(look.type, set.skin, set.phase));
    return hasSkin;
}

}  // namespace braxel
