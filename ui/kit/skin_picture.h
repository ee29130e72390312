#pragma once

#include "engine/render/image.h"
#include "ui/kit/pro_gif_player_handler.h"

namespace braxel {

// Shows any skin: a hand, the king of a piece set, or the last frame of an emote.
void SetSprWithSkinID(engine::Image& img, int skinID, engine::Ref<ProGifPlayerHandler> emotion = {},
                      bool setNativeSize = false);

}  // namespace braxel
