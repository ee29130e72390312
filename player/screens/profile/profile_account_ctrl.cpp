#include "player/screens/profile/profile_account_ctrl.h"

#include "economy/screens/train/train_panel.h"
#include "economy/train/train_repository.h"
#include "economy/train/train_service.h"
#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "engine/ui/clipboard.h"
#include "framework/braxel.h"
#include "net/login/local_save_service.h"
#include "net/login/login_service.h"
#include "onboarding/tutorial_manager.h"
#include "player/leagues.h"
#include "player/player_repository.h"
#include "player/player_service.h"
#include "player/screens/accounts/setting_sync_panel.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/ui_util.h"

namespace braxel {

using namespace protodata;

namespace {

// Returns nothing if nobody is signed in.
std::optional<LoginChannel> Channel() {
    const LoginEntity* login = Braxel::LocalSaveService().GetCurrentUseLogin();
    return login ? std::optional(login->m_Channel) : std::nullopt;
}

// Without a linked account, offers to link one instead, if there are any.
void OpenUnlessUnlinked(const char* panel) {
    if (Channel() == DEVICE && LoginService::HasOutsideAccounts()) return SettingSyncPanel::Offer();
    PanelMgr::Instance().OpenPanel(panel);
}

}  // namespace

REGISTER_COMPONENT(ProfileAccountCtrl);

void ProfileAccountCtrl::OnCreate() {
    player_ = PlayerRepository::Instance().Get();
    player_->Exp.ValueChanged.Add(this, &ProfileAccountCtrl::ShowLevel);
    player_->HeadIcon.ValueChanged.Add(this, &ProfileAccountCtrl::ShowLevel);
    player_->NickName.ValueChanged.Add(this, [this] { m_PlayerName->SetText(player_->NickName); });
    player_->Country.ValueChanged.Add(this, &ProfileAccountCtrl::ShowCountry);
    m_PlayerID->SetText(engine::Format("Player ID: {0}", player_->Account));
    Braxel::LocalSaveService().onUseLoginChange.Add(this, &ProfileAccountCtrl::ShowSync);
    ShowSync();
    TrainRepository::Instance().m_StatusList.CollectionChanged.Add(this,
                                                                   [this](const auto&) { ShowTrainDot(); });
    ShowTrainDot();

    nameArea_->onClick.Add(this, &ProfileAccountCtrl::OnEditName);
    m_EditPlayerNameBtn->onClick.Add(this, &ProfileAccountCtrl::OnEditName);
    m_Country->onClick.Add(this, &ProfileAccountCtrl::OnEditCountry);
    m_PlayerIDParent->onClick.Add(this, &ProfileAccountCtrl::OnCopyID);
    m_Sync->onClick.Add(this, &ProfileAccountCtrl::OnSync);
    levelInfoRT->onClick.Add(this, &ProfileAccountCtrl::OpenTrain);
    m_TrainBtn->onClick.Add(this, &ProfileAccountCtrl::OpenTrain);
    TutorialManager::OnActionTriggered.Add(this, [this](TutorialManager::ActionType action) {
        if (action == TutorialManager::ActionType::OpenTrain) m_TrainBtn->Press();
    });
}

void ProfileAccountCtrl::ShowLevel() {
    const bool isHighest = Braxel::PlayerService().IsMaxLevelNow();
    avatar_->Show(UILoad::GetHeadIcon(player_->HeadIcon), player_->Level(),
                  isHighest ? std::nullopt : std::optional(player_->UpgradeLevelProgress()));
    m_TxtNextLevel->SetText(isHighest ? "Highest level"
                                      : "Next level: " + player_->UpgradeLevelProgressString());
}

void ProfileAccountCtrl::ShowCountry() {
    const Countrys* country = GetCountryConfig(player_->Country);
    m_CountryName->SetText(country ? country->longName : "");
    m_CountryFlag->SetSprite(UILoad::LoadCountryFlag(player_->Country));
}

void ProfileAccountCtrl::ShowSync() {
    const auto channel = Channel();
    if (!channel || *channel > DEVICE) return;
    const bool isSynced = channel == GOOGLE || channel == APPLE;
    const char* icon = channel == GOOGLE ? "icon_google" : channel == APPLE ? "icon_apple" : "icon_unsync";
    m_SyncIcon->SetSprite(
        engine::Resources::Get().Load<engine::Sprite>(std::string("Sprites/UISprite/SettingPanel/") + icon));
    m_SyncAccount->SetColor(isSynced ? engine::kWhite : unsyncedColor_);
    m_SyncArrowImage->SetActive(!isSynced);
    m_SyncText->SetText(isSynced ? "Profile synced" : "Not synchronized");
}

void ProfileAccountCtrl::ShowTrainDot() {
    dotTrain_->SetActive(Braxel::TrainService().HasAnyCanGet());
}

void ProfileAccountCtrl::OnCopyID() {
    constexpr engine::Vec2 kTipOffset(14.4f, 70.7f);
    engine::SetClipboard(player_->Account);
    const auto showCopied = [this](bool copied) {
        copyBtn_->SetEnabled(!copied);
        copyedIcon_->GetObject().SetActive(copied);
    };
    showCopied(true);
    UIUtil::ShowToolTip(copyBtn_->GetObject(), ShowContentPos::LowerMid, "Copied!", kTipOffset.x,
                        kTipOffset.y, engine::Weak(this, [showCopied] { showCopied(false); }));
}

void ProfileAccountCtrl::OnSync() {
    const auto channel = Channel();
    if (channel == DEVICE || channel == INSIDE) {
        if (!LoginService::HasOutsideAccounts()) return SettingSyncPanel::Offer();
        Braxel::LoginService().StartSyncAccount();
    }
    onLeave.Raise();
}

void ProfileAccountCtrl::OnEditName() {
    OpenUnlessUnlinked("SettingChangeNamePanel");
}

void ProfileAccountCtrl::OnEditCountry() {
    OpenUnlessUnlinked("SettingFlagPanel");
}

// The profile closes for the train, and opens again after it.
void ProfileAccountCtrl::OpenTrain() {
    if (!m_TrainBtn->IsInteractable()) return;
    m_TrainBtn->SetInteractable(false);
    const auto showProfile = [](bool show) { PanelMgr::Instance().SetPanelActive("ProfilePanel", show); };
    PanelMgr::Instance()
        .OpenPanel<TrainPanel>("TrainPanel")
        ->Initialize([showProfile] { showProfile(false); }, engine::Weak(this, [this, showProfile] {
                         m_TrainBtn->SetInteractable(true);
                         showProfile(true);
                     }));
}

}  // namespace braxel
