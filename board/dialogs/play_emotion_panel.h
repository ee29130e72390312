#pragma once

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/kit/list_state.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Sends one of the player's emotes, and mutes those of the opponent.
class PlayEmotionPanel : public engine::Component {
public:
    void OnStart() override;

private:
    void OnClickEmotion(int id);
    void OnMuteBtn();
    void RefreshMuteBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Object> m_EmotionPrefab = Bind("m_EmotionPrefab");
    engine::Ref<engine::Object> m_EmotionParent = Bind("m_EmotionParent");
    engine::Ref<ListState> none_ = Bind("Emotes/None");
    engine::Ref<engine::Button> m_MuteBtn = Bind("m_MuteBtn");
    engine::Ref<engine::Image> muteIcon_ = Bind("m_MuteBtn/icon");
    engine::Ref<engine::Label> m_MuteText = Bind("m_MuteBtn/m_MuteText");
};

}  // namespace braxel
