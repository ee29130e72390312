#pragma once

#include "engine/render/sprite_renderer.h"
#include "engine/scene/object.h"

namespace braxel {

class IGame;

// What is to be seen of a piece.
struct PieceLook {
    int type, color;
    int skin, phase;  // of its owner's set
    bool isDefeated = false;
    bool isPremoved = false;
};

struct PieceSet {
    int skin, phase;
};
// In which the game shows the piece at present: its owner's, or one of its player's choice.
PieceSet ShownSet(const PieceLook& look, IGame& game);

// The pictures that every piece has, and ghosts too: one with its set's skin, that one's shadow, and a flat
// one for players who have skins switched off.
struct PiecePictures {
    engine::SpriteRenderer& skin;
    engine::SpriteRenderer& shadow;
    engine::SpriteRenderer& flat;

    // Answers whether the game shows skins at present.
    bool Show(const PieceLook& look, IGame& game) const;
};

}  // namespace braxel
