#pragma once

#include "engine/render/image.h"
#include "ui/kit/pro_gif_player_handler.h"

namespace braxel {

// Shows any skin: a hand, the king of a set of pieces, or an emote held at its last frame.
void SetSprWithSkinID(engine::Image& img, int skinID, engine::Ref<ProGifPlayerHandler> emotion = {},
                      bool setNativeSize = false);

}  // namespace braxel
