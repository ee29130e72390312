#pragma once

#include <functional>
#include <string>

#include "engine/render/image.h"
#include "engine/scene/rect.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// Which edge of the tip has the arrow, and where on it.
enum class ShowContentPos { UpperLeft, UpperMid, UpperRight, LowerLeft, LowerMid, LowerRight };

// A bubble of text that the next tap anywhere takes away. UIUtil shows it.
class CommonToolTip : public engine::Component {
public:
    void SetContent(ShowContentPos showContentPos, const std::string& content, float offsetX, float offsetY,
                    std::function<void()> onEnd);
    void CloseTip();

    void OnCreate() override;

private:
    void SetArrow(ShowContentPos position);
    void KeepOnScreen();  // the arrow stays where it points

    engine::Ref<engine::Rect> m_RectArrow = Bind("m_RectArrow");
    engine::Ref<engine::Rect> m_TranBg = Bind("m_TranBg");
    engine::Ref<engine::Label> m_TxtContent = Bind("m_TxtContent");
    engine::Ref<engine::Button> m_BtnBlank = Bind("m_BtnBlank");
    std::function<void()> m_OnEnd;
};

// The bounce with which tips appear.
void PopTip(engine::Rect& tip);

}  // namespace braxel
