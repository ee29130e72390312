#include "player/screens/profile/profile_panel.h"

#include "academy/tutorial/tutorial_manager.h"
#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "player/player_repository.h"

namespace braxel {

REGISTER_COMPONENT(ProfilePanel);

void ProfilePanel::OnCreate() {
    card_->onCloseAsked.Add(this, &ProfilePanel::OnClose);
    AccountCtrl->onLeave.Add(this, &ProfilePanel::OnClose);
    CollectionCtrl->onLeave.Add(this, &ProfilePanel::OnClose);
    m_ProfileSettingButtonsCtrl->onLeave.Add(this, &ProfilePanel::OnClose);
}

void ProfilePanel::OnStart() {
    StartRoutine([this]() -> engine::Routine {
        constexpr float kCardSeconds = 0.2f;
        co_await engine::Seconds{kCardSeconds};
        if (!isClosed_) OnOpened.Raise();
    });
}

void ProfilePanel::Init(std::int64_t uid) {
    uid_ = uid;
    filling_.Stop();
    m_Title->SetText(uid == PlayerRepository::Instance().Get()->UID ? "My profile" : "Public profile");
    m_Content->GetObject().SetActive(false);
    StartRoutine(CheckTutorial());
}

engine::Routine ProfilePanel::CheckTutorial() {
    constexpr int kFrames = 3;
    for (int frame = 0; frame < kFrames; ++frame) co_await engine::NextFrame{};
    if (TutorialManager::IsTutorialWithIdAndStepActive("Level_Up_Train_2", 0)) {
        TutorialManager::CompleteCurrentStep();
    }
}

void ProfilePanel::RefreshContent(ProfilePtr profile) {
    if (profile->Data.uid() != uid_) return;
    constexpr float kSeconds = 0.2f;
    for (const auto& section : m_Content->GetObject().Children()) section->SetActive(false);
    scroll_->SetVerticalNormalizedPosition(1);
    m_Content->alpha = 0;
    m_Content->GetObject().SetActive(true);
    engine::Tween::Fade(m_Content, 1, kSeconds);
    filling_.Stop();
    filling_ = StartRoutine(Fill(std::move(profile)));
}

// What is seen first comes first; all at once would hold up the screen.
engine::Routine ProfilePanel::Fill(ProfilePtr profile) {
    const bool isOwn = profile->IsOwn();
    AccountCtrl->GetObject().SetActive(isOwn);
    OtherAccountCtrl->GetObject().SetActive(!isOwn);
    if (!isOwn) OtherAccountCtrl->RefreshContent(profile);
    co_await engine::NextFrame{};
    PointsCtrl->GetObject().SetActive(true);
    PointsCtrl->RefreshContent(profile);
    co_await engine::NextFrame{};
    SkinCtrl->GetObject().SetActive(true);
    SkinCtrl->RefreshContent(profile);
    co_await engine::NextFrame{};
    EmotionCtrl->RefreshContent(profile);
    co_await engine::NextFrame{};
    CollectionCtrl->GetObject().SetActive(true);
    CollectionCtrl->RefreshContent(profile);
    co_await engine::NextFrame{};
    m_ProfileSettingButtonsCtrl->GetObject().SetActive(isOwn);
    co_await engine::NextFrame{};
    SquadCtrl->RefreshContent(profile);
    PinGameCtrl->RefreshContent(profile);
    HistoryGameCtrl->RefreshContent(profile);
}

void ProfilePanel::OnClose() {
    TellClosed();
    card_->Close();
}

void ProfilePanel::TellClosed() {
    if (!std::exchange(isClosed_, true)) OnClosed.Raise();
}

void ProfilePanel::OnDestroy() {
    PanelMgr::Instance().RemoveInterruptiblePanel(this);
    TellClosed();
}

void ProfilePanel::OnResume() {
    m_ProfileSettingButtonsCtrl->ShowPermission();
}

}  // namespace braxel
