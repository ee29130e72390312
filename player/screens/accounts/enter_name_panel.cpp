#include "player/screens/accounts/enter_name_panel.h"

#include "engine/core/random.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/unicode.h"
#include "framework/audio/audio_mgr.h"
#include "framework/config/confige_mgr.h"
#include "player/player_repository.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {
namespace {

constexpr std::size_t kShortest = 3, kLongest = 12;

bool IsValid(const std::string& name) {
    const std::size_t length = engine::Utf16Length(name);
    return length >= kShortest && length <= kLongest;
}

}  // namespace

REGISTER_COMPONENT(EnterNamePanel);

void EnterNamePanel::OnCreate() {
    const auto load = [](const char* name) {
        return engine::Resources::Get().Load<engine::Sprite>(
            std::string("Sprites/UISprite/Common/NormalBtn/") + name);
    };
    cantEnterBtn = load("208Disable40");
    canEnterBtn = load("598x208OrangeRegular40");
    m_RandomNameBtn->onClick.Add(this, &EnterNamePanel::SetDefaultRandomName);
    m_ConfirmBtn->onClick.Add(this, &EnterNamePanel::OnConfirmBtn);
    m_InputField->onValueChanged.Add(this, [this](const std::string&) { OnInputChanged(); });
    m_InputField->onFocus.Add(this, [this] { m_InputField->SetText(""); });
    OnInputChanged();
}

void EnterNamePanel::OnLateUpdate() {
    GetObject().MoveLast();
}

void EnterNamePanel::SetDefaultRandomName() {
    const auto& names = ConfigeMgr::Instance().m_RandomNames;
    const int row = engine::Random::Get().Inclusive(1, static_cast<int>(names.Count()));
    m_InputField->SetText(names.At(row).name);
}

void EnterNamePanel::SetDefaultName(const std::string& name) {
    m_InputField->SetText(engine::Utf16Prefix(name, kLongest));
}

void EnterNamePanel::ShowAlert(bool alert) {
    m_AlertImage->GetObject().SetActive(alert);
    m_RandomNameBtn->GetObject().SetActive(!alert);
}

void EnterNamePanel::OnInputChanged() {
    const std::string name = m_InputField->Text();
    const bool isTooLong = engine::Utf16Length(name) > kLongest;
    if (isTooLong) {
        // Comes back here with the shorter text.
        m_InputField->SetText(engine::Utf16Prefix(name, kLongest));
        AudioMgr::Instance().PlayEffect("tap_piece_error");
    } else {
        m_TxtConfirm->SetColor(IsValid(name) ? canEnterColor : cantEnterColor);
        m_ConfirmImage->SetSprite(IsValid(name) ? canEnterBtn : cantEnterBtn);
    }
    ShowAlert(isTooLong || (!name.empty() && !IsValid(name)));
}

void EnterNamePanel::OnConfirmBtn() {
    const std::string name = m_InputField->Text();
    if (!IsValid(name)) {
        AudioMgr::Instance().PlayEffect("tap_piece_error");
        return ShowAlert(!name.empty());
    }
    if (const auto onConfirm = m_OnConfirm) onConfirm();
    PanelMgr::Instance().ClosePanel(GetObject());
    PlayerRepository::Instance().UpdateNickName(name);
}

}  // namespace braxel
