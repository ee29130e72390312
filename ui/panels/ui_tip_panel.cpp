#include "ui/panels/ui_tip_panel.h"

#include "engine/scene/component_types.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(UITipPanel);

void UITipPanel::Say(const std::string& text) {
    PanelMgr::Instance().OpenPanel<UITipPanel>("UITipPanel")->SetInfo(Enum_Tip::errorTipOK, text);
}

void UITipPanel::SetInfo(Enum_Tip, const std::string& text) {
    textTip->SetText(text);
}

void UITipPanel::OnCreate() {
    btnOK->onClick.Add(this, [this] { m_Card->Close(); });
}

}  // namespace braxel
