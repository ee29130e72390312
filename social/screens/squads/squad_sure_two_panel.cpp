#include "social/screens/squads/squad_sure_two_panel.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(SquadSureTwoPanel);

void SquadSureTwoPanel::OnCreate() {
    btn_yes->SetInteractable(toggle_gou->IsOn());
    toggle_gou->onValueChanged.Add(this, [this](bool isOn) { btn_yes->SetInteractable(isOn); });
    btn_yes->onClick.Add(this, [this] { Answer(true); });
    btn_no->onClick.Add(this, [this] { Answer(false); });
}

void SquadSureTwoPanel::SetInfo(const std::string& text, const std::string& tip, const std::string& yes,
                                std::function<void(bool)> callBack) {
    m_Text->SetText(text);
    text_tip->SetText(tip);
    text_yes->SetText(yes);
    callBack_ = std::move(callBack);
}

void SquadSureTwoPanel::Answer(bool answer) {
    card_->Close();
    if (callBack_) callBack_(answer);
}

}  // namespace braxel
