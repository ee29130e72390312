#pragma once

#include <string>

#include "engine/scene/rect.h"
#include "engine/text/label.h"

namespace braxel {

// A message whose bubble is as wide as its words need. Its row takes the bubble's height.
class ChatBubble : public engine::Component {
public:
    void Show(const std::string& text);

private:
    engine::Ref<engine::Rect> bubble_ = Bind("Bubble");
    engine::Ref<engine::Label> m_ContentText = Bind("m_ContentText");
    float shortest_ = Value("shortest", 0.f);  // of the text, without its margins
    float longest_ = Value("longest", 702.f);
};

}  // namespace braxel
