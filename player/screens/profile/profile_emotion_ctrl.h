#pragma once

#include "player/profile_entity.h"
#include "ui/kit/pro_gif_player_handler.h"

namespace braxel {

// The emotes that a player takes into games. A tap on one plays it.
class ProfileEmotionCtrl : public engine::Component {
public:
    void RefreshContent(const ProfilePtr& profile);

private:
    engine::Refs<ProGifPlayerHandler> m_EmotionGif = BindAll("m_EmotionGif");
};

}  // namespace braxel
