#include "ui/kit/tool_tip_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/common_tool_tip.h"

namespace braxel {

REGISTER_COMPONENT(ToolTipCtrl);

void ToolTipCtrl::OnCreate() {
    m_BtnBlank->onClick.Add(this, [this] { GetObject().SetActive(false); });
}

void ToolTipCtrl::SetToolTipContent(const std::string& strContent) {
    m_TxtContent->SetText(strContent);
    m_rectToolTip->SetSize(m_TxtContent->Measure(strContent) + engine::Vec2(10, 0));
    m_rectImgArrow->SetAnchors(m_UpArrow, m_UpArrow);
    m_rectImgArrow->SetAnchoredPosition(m_UpArrowOffset);
    GetObject().SetActive(true);
    PopTip(*m_rectToolTip);
}

}  // namespace braxel
