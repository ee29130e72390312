#include "ui/kit/chat_bubble.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(ChatBubble);

void ChatBubble::Show(const std::string& text) {
    constexpr float kAroundBubble = 8;
    m_ContentText->SetText(text);
    const float width = std::clamp(std::ceil(m_ContentText->PreferredWidth()) + 1, shortest_, longest_);
    m_ContentText->GetRect().SetSize({width, m_ContentText->Measure(text, width).y});
    GetRect().SetHeight(bubble_->Size().y + kAroundBubble);
}

}  // namespace braxel
