#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "ui/kit/emote_handler.h"
#include "ui/kit/pro_gif_player_handler.h"

namespace braxel {

// The picture of a reward: coins, gems, experience, the king of a piece set, a hand or an emote.
class ItemPicture : public engine::Component {
public:
    // A skin appears in the phase that the player is filling with shards. Emotes play once, or don't move.
    void Show(int itemId, bool moves = true);

private:
    void ShowOnly(engine::Object& part);

    engine::Ref<engine::Image> m_ItemIcon = Bind("m_ItemIcon");
    engine::Ref<engine::Object> piece_ = Bind("Piece");
    engine::Ref<engine::Image> m_PieceShadow = Bind("m_PieceShadow");
    engine::Ref<engine::Image> m_PieceIcon = Bind("m_PieceIcon");
    engine::Ref<engine::Image> m_HandIcon = Bind("m_HandIcon");
    engine::Ref<EmoteHandler> m_Emotion = Bind("m_Emotion");
};

}  // namespace braxel
