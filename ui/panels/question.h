#pragma once

#include <functional>
#include <string>

#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// A confirmation dialog. It is the m_Back of a panel with a PopUpCard, which every answer closes.
class Question : public engine::Component {
public:
    static Question& Open();  // opens it on its own card, "SquadSurePanel"

    // `confirm` is the text of the button, such as "Unfriend". `onConfirm` is called after the card has
    // closed.
    void Ask(const std::string& title, const std::string& text, const std::string& confirm,
             std::function<void()> onConfirm, const std::string& cancel = "Cancel");

    void OnCreate() override;

private:
    engine::Ref<engine::Label> title_ = Bind("Title");
    engine::Ref<engine::Label> text_ = Bind("Text");
    engine::Ref<engine::Button> cancelBtn_ = Bind("Buttons/m_CancelBtn");
    engine::Ref<engine::Label> cancelText_ = Bind("Buttons/m_CancelBtn/Label");
    engine::Ref<engine::Button> confirmBtn_ = Bind("Buttons/m_ConfirmBtn");
    engine::Ref<engine::Label> confirmText_ = Bind("Buttons/m_ConfirmBtn/Label");
    std::function<void()> onConfirm_;
};

}  // namespace braxel
