#pragma once

#include <functional>
#include <string>

#include "engine/render/image.h"
#include "engine/scene/rect.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// The edge of the tip with the arrow, and the arrow's position on it.
enum class ShowContentPos { UpperLeft, UpperMid, UpperRight, LowerLeft, LowerMid, LowerRight };

// A bubble with a text, which the next tap anywhere closes. UIUtil shows it.
class CommonToolTip : public engine::Component {
public:
    void SetContent(ShowContentPos showContentPos, const std::string& content, float offsetX, float offsetY,
                    std::function<void()> onEnd);
    void CloseTip();

    void OnCreate() override;

private:
    void SetArrow(ShowContentPos position);
    void KeepOnScreen();  // keeps the arrow in place

    engine::Ref<engine::Rect> m_RectArrow = Bind("m_RectArrow");
    engine::Ref<engine::Rect> m_TranBg = Bind("m_TranBg");
    engine::Ref<engine::Label> m_TxtContent = Bind("m_TxtContent");
    engine::Ref<engine::Button> m_BtnBlank = Bind("m_BtnBlank");
    std::function<void()> m_OnEnd;
};

// Makes a tip appear with a bounce.
void PopTip(engine::Rect& tip);

}  // namespace braxel
