#pragma once

#include <functional>

#include "ui/kit/list_state.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Lets the player choose one of their emotes.
class SquadEmotePanel : public engine::Component {
public:
    std::function<void(int emote)> callBack;

    void OnStart() override;

private:
    void ShowWayToEmotes();
    void OnClickEmotion(int emote);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Rect> back_ = Bind("m_Back");
    engine::Ref<engine::Object> EmotionPrefab = Bind("EmotionPrefab");
    engine::Ref<engine::Object> grid_emote = Bind("grid_emote");
    engine::Ref<ListState> none_ = Bind("None");
};

}  // namespace braxel
