#pragma once

#include "player/profile_entity.h"
#include "ui/kit/pro_gif_player_handler.h"

namespace braxel {

// The emotes that a player has equipped. A tap plays one.
class ProfileEmotionCtrl : public engine::Component {
public:
    void RefreshContent(const ProfilePtr& profile);

private:
    engine::Refs<ProGifPlayerHandler> m_EmotionGif = BindAll("m_EmotionGif");
};

}  // namespace braxel
