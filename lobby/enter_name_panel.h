#pragma once

#include <functional>
#include <string>

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "ui/kit/waiting_button.h"
#include "ui/panels/fading_panel.h"

namespace braxel {

// Asks for a name of 3 to 12 characters, and closes when the server has accepted it.
class EnterNamePanel : public engine::Component {
public:
    // Opens once for a player without a name, and suggests one.
    static void Ask(std::function<void()> onConfirm = {});

    void SetDefaultRandomName();
    void SetDefaultName(const std::string& name);  // the player can change it, or keep it by going back
    void SetOnConfirmCallback(std::function<void()> action) { m_OnConfirm = std::move(action); }

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    void Propose(const std::string& name);
    void OnInputChanged();
    void OnConfirmBtn();
    void ShowAlert(bool alert);
    void SetWaiting(bool waiting);
    void ShowRefusal(const std::string& reason);

    engine::Ref<FadingPanel> panel_ = Bind(".");
    engine::Ref<engine::Button> backBtn_ = Bind("BackBtn");
    engine::Ref<engine::InputField> m_InputField = Bind("m_InputField");
    engine::Ref<engine::Button> m_ConfirmBtn = Bind("m_ConfirmBtn");
    engine::Ref<engine::Image> m_ConfirmImage = Bind("m_ConfirmBtn");
    engine::Ref<engine::Label> m_TxtConfirm = Bind("m_TxtConfirm");
    engine::Ref<engine::Button> m_RandomNameBtn = Bind("m_RandomNameBtn");
    engine::Ref<engine::Image> m_AlertImage = Bind("m_AlertImage");
    engine::Ref<WaitingButton> waiting_ = Bind("m_ConfirmBtn");
    engine::Ref<engine::Label> hint_ = Bind("Hint");
    const std::string plainHint_ = Value("hint", "");
    engine::Color hintColor_ = Value("hintColor", engine::kWhite);
    engine::Color refusalColor_ = Value("refusalColor", engine::kWhite);
    engine::Color canEnterColor = Value("canEnterColor", engine::Color(111, 33, 0, 255) / 255.f);
    engine::Color cantEnterColor = Value("cantEnterColor", engine::Color(62, 64, 70, 255) / 255.f);
    std::shared_ptr<const engine::Sprite> cantEnterBtn, canEnterBtn;
    std::string proposed_;  // cleared when the field is tapped
    std::function<void()> m_OnConfirm;
    bool wasRefused_ = false;
};

}  // namespace braxel
