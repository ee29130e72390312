#include "ui/panels/question.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

REGISTER_COMPONENT(Question);

Question& Question::Open() {
    return *PanelMgr::Instance().OpenPanel("SquadSurePanel").Find<Question>("m_Back");
}

void Question::OnCreate() {
    cancelBtn_->onClick.Add(this, [this] { GetObject().GetInParents<PopUpCard>()->AskToClose(); });
    confirmBtn_->onClick.Add(this, [this] { GetObject().GetInParents<PopUpCard>()->Close(onConfirm_); });
}

void Question::Ask(const std::string& title, const std::string& text, const std::string& confirm,
                   std::function<void()> onConfirm, const std::string& cancel) {
    title_->SetText(title);
    text_->SetText(text);
    text_->GetObject().SetActive(!text.empty());
    confirmText_->SetText(confirm);
    cancelText_->SetText(cancel);
    onConfirm_ = std::move(onConfirm);
}

}  // namespace braxel
