#include "economy/screens/collection/stuff_page_ctrl.h"

#include "economy/skins/skin_repository.h"
#include "economy/skins/skin_service.h"
#include "engine/scene/component_types.h"
#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "lobby/lobby_panel.h"
#include "onboarding/tutorial_manager.h"

namespace braxel {
namespace {

enum CollectionTab { kPieces, kHands, kEmotes, kSaves, kTabs };

}  // namespace

REGISTER_COMPONENT(StuffPageCtrl);

void StuffPageCtrl::OnStart() {
    isInit = true;
    Select(m_CurrentSelect);
    tabs_->SetPages(
        {&m_PieceView->GetObject(), &m_HandView->GetObject(), &m_EmoteView->GetObject(), m_SaveView});
    tabs_->onTab.Add(this, [this](int) { OnTab(); });
    OnTab();
    SkinRepository::Instance().OnSkinStatusChanged.Add(this, &StuffPageCtrl::ShowDots);
    for (engine::Scroller* list : {&m_HandView->GetScroller(), &m_EmoteView->GetScroller()}) {
        list->onMoveLeft.Add(this, [this] { Move(-1); });
        list->onMoveRight.Add(this, [this] { Move(1); });
    }
}

void StuffPageCtrl::Open(SelectPage page) {
    if (!LobbyPanel::Instance) return;
    LobbyPanel::Instance->Page(PageType::Stuff).Get<StuffPageCtrl>()->Select(page);
    LobbyPanel::GoTo(PageType::Stuff);
}

void StuffPageCtrl::Select(SelectPage page) {
    m_CurrentSelect = page;
    if (isInit) tabs_->Choose(std::max(static_cast<int>(page) - 1, 0));
}

void StuffPageCtrl::OnTab() {
    ShowDots();
    if (tabs_->Chosen() == kHands) TutorialManager::CompleteStep({"Level_Up_Market", 2});
    if (tabs_->Chosen() == kEmotes) TutorialManager::CompleteStep({"Level_Up_Market", 4});
}

// The visible tab needs no dot, since its cards show their own.
void StuffPageCtrl::ShowDots() {
    const SkinService& skins = Braxel::SkinService();
    const int chosen = tabs_->Chosen();
    tabs_->ShowDot(kPieces, chosen != kPieces && skins.HasSkinLevelsToUnlockOfType(ChipType::Piece));
    tabs_->ShowDot(kHands, chosen != kHands && skins.HasSkinLevelsToUnlockOfType(ChipType::Hand));
}

void StuffPageCtrl::Move(int tabs) {
    AudioMgr::Instance().PlayEffect("button_click");
    const int next = tabs_->Chosen() + tabs;
    if (next >= 0 && next < kTabs) tabs_->Choose(next);
}

}  // namespace braxel
