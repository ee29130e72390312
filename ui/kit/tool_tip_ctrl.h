#pragma once

#include <string>

#include "engine/scene/rect.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// A tip that belongs to a screen, which shows and hides it. It is as wide as its text.
// No screen uses it yet.
class ToolTipCtrl : public engine::Component {
public:
    void SetToolTipContent(const std::string& strContent);

    void OnCreate() override;

private:
    engine::Ref<engine::Rect> m_rectToolTip = Bind("m_rectToolTip");
    engine::Ref<engine::Rect> m_rectImgArrow = Bind("m_rectImgArrow");
    engine::Ref<engine::Button> m_BtnBlank = Bind("m_BtnBlank");
    engine::Ref<engine::Label> m_TxtContent = Bind("m_TxtContent");
    engine::Vec2 m_UpArrow = Value("m_UpArrow", engine::Vec2(0.5f, 1));
    engine::Vec2 m_UpArrowOffset = Value("m_UpArrowOffset", engine::Vec2(0, 10.5f));
};

}  // namespace braxel
