#pragma once

#include "ui/kit/emote_handler.h"

namespace braxel {

// A bubble that grows out of its tip, plays an emote and shrinks back.
class EmoteBubble : public engine::Component {
public:
    void Show(int emote);
    void Hide();

private:
    engine::Ref<EmoteHandler> emotion_ = Bind("Emotion");
};

}  // namespace braxel
