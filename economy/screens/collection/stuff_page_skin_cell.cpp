#include "economy/screens/collection/stuff_page_skin_cell.h"

#include "chess/rules/piece.h"
#include "economy/screens/collection/collection_skin_panel.h"
#include "economy/skins/skin_service.h"
#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "player/player_skin_repository.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {
namespace {

bool IsHand(int skinId) {
    return GetChipType(skinId) == ChipType::Hand;
}

// Returns the equipped phase, or 0.
int UsedPhase(int skinId) {
    const PlayerSkinEntity& used = *PlayerSkinRepository::Instance().Get();
    if (skinId == used.HandID) return used.HandPhase;
    if (skinId == used.WhitePieceID) return used.WhitePiecePhase;
    if (skinId == used.BlackPieceID) return used.BlackPiecePhase;
    return 0;
}

}  // namespace

REGISTER_COMPONENT(StuffPageSkinCell);

void StuffPageSkinCell::OnCreate() {
    GetObject().Get<engine::Button>()->onClick.Add(this, &StuffPageSkinCell::OnSelectActiveCard);
}

void StuffPageSkinCell::UpdateContent(const int& skinId) {
    m_SkinID = skinId;
    const SkinService& skins = Braxel::SkinService();
    const bool isToCome = skinId == 0;
    const int used = isToCome ? 0 : UsedPhase(skinId);
    m_Phase = used > 0 ? used : skins.GetUnlockingPhase(skinId);
    ShowPicture(used > 0);
    const bool isBegun = skins.IsSkinLevelOpen(skinId, 1) || skins.GetSkinLevelProgress(skinId, 1) > 0;
    m_Lock->SetActive(!isToCome && !isBegun);
    notificationGO->SetActive(!isToCome && skins.HasSkinLevelsToUnlock(skinId));
    m_PhaseParent->GetObject().SetActive(!isToCome);
    if (!isToCome) ShowPhases();
    if (comingSoonGO) comingSoonGO->SetActive(isToCome);
    m_CardBtn->takesPointer = !isToCome;
}

void StuffPageSkinCell::ShowPicture(bool isUsed) {
    waving_.Kill();
    m_CardBtn->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        isUsed ? "Sprites/UISprite/StuffPageCtrl/cardSelected" : "Sprites/UISprite/StuffPageCtrl/card"));
    light_->SetActive(isUsed);
    used_->SetActive(isUsed);
    picture_->SetLocalScale(isUsed ? usedScale_ : 1);
    picture_->SetLocalRotation({0, 0, isUsed ? usedTurn_ : 0});
    if (m_SkinID == 0) {
        m_Icon->SetSprite(UILoad::GetMysteryKingPiece());
    } else {
        m_Icon->SetSprite(IsHand(m_SkinID) ? UILoad::LoadHand(m_SkinID, m_Phase, HandGestureType::Paper_Back)
                                           : UILoad::GetPieceSprite(Piece::King, m_SkinID, m_Phase));
    }
    if (m_Shadow) m_Shadow->SetSprite(UILoad::GetPieceShadow(Piece::King, m_SkinID, m_Phase));
}

void StuffPageSkinCell::ShowPhases() {
    const SkinService& skins = Braxel::SkinService();
    std::vector<float> shares;
    std::vector<bool> unlocked;
    for (int phase = 1; phase <= skins.GetSkinMaxLevel(m_SkinID); ++phase) {
        shares.push_back(std::min(skins.GetSkinLevelProgress(m_SkinID, phase), 1.f));
        unlocked.push_back(skins.IsSkinLevelUnlocked(m_SkinID, phase));
    }
    m_PhaseParent->Show(shares, unlocked);
}

void StuffPageSkinCell::Wave() {
    if (!used_->IsActive()) return;
    engine::Sequence wave(this);
    for (const float turn : {-14.f, 8.f, -8.f, 0.f}) {
        wave.Append(engine::Tween::Rotate(picture_, {0, 0, usedTurn_ + turn}, 0.16f));
    }
    waving_ = wave;
}

// Opens the phase that can be unlocked, if there is one, since the card has announced it.
void StuffPageSkinCell::OnSelectActiveCard() {
    const int toUnlock = Braxel::SkinService().GetSkinLevelToUnlock(m_SkinID);
    PanelMgr::Instance()
        .OpenPanel<CollectionSkinPanel>(IsHand(m_SkinID) ? "CollectionHandPanel" : "CollectionPiecePanel")
        ->SetData(m_SkinID, toUnlock > 0 ? toUnlock : m_Phase);
}

}  // namespace braxel
