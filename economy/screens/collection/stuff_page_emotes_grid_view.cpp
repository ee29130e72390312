#include "economy/screens/collection/stuff_page_emotes_grid_view.h"

#include "economy/screens/skins/shard_text.h"
#include "economy/skins/skin_repository.h"
#include "economy/skins/skin_service.h"
#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/ui/input_router.h"
#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "player/player_skin_repository.h"
#include "player/player_skin_service.h"
#include "ui/kit/common_tool_tip.h"

namespace braxel {

REGISTER_COMPONENT(StuffPageEmoteCell);
REGISTER_COMPONENT(StuffPageEmotesGridView);

void StuffPageEmoteCell::Initialize() {
    m_Emote->onClick.Add(this, &StuffPageEmoteCell::OnTap);
    shards_->onClick.Add(this, &StuffPageEmoteCell::ShowPop);
}

void StuffPageEmoteCell::UpdateContent(const int& emote) {
    constexpr float kWhole = 260, kBesideLock = 210, kHeight = 16;
    m_SkinID = emote;
    const SkinService& skins = Braxel::SkinService();
    emoteHandler->Set(GetEmoteSkinInfo(emote).path);
    const bool isOpen = skins.IsSkinLevelOpen(emote, 1);
    m_Lock->SetActive(!isOpen);
    const float progress = skins.GetSkinLevelProgress(emote, 1);
    m_Progress->GetObject().SetActive(progress > 0);
    m_Progress->GetRect().SetSize({isOpen ? kWhole : kBesideLock, kHeight});
    m_Progress->SetValues(progress, progress == 1);
    shards_->GetObject().SetActive(skins.GetSkinLevelNeedFragment(emote, 1) > 0);
    m_ToolTip->SetActive(false);
    ShowUse();
}

void StuffPageEmoteCell::ShowUse() {
    const bool isUsed = PlayerSkinRepository::Instance().Get()->IsEmoteUse(m_SkinID);
    m_Back->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        isUsed ? "Sprites/UISprite/StuffPageCtrl/cardSelected" : "Sprites/UISprite/StuffPageCtrl/card"));
    used_->SetActive(isUsed);
}

void StuffPageEmoteCell::OnTap() {
    engine::InputRouter::Get().ForgetPress(GetObject());  // a double click counts once
    emoteHandler->Play();
    if (!Braxel::SkinService().IsSkinLevelOpen(m_SkinID, 1)) return ShowPop();
    if (PlayerSkinRepository::Instance().Get()->IsEmoteUse(m_SkinID)) {
        Braxel::PlayerSkinService().UnSelectEmote(m_SkinID);
    } else {
        Braxel::PlayerSkinService().SelectEmote(m_SkinID);
    }
}

void StuffPageEmoteCell::ShowPop() {
    m_ToolTip->SetActive(!m_ToolTip->IsActive());
    if (!m_ToolTip->IsActive()) return;
    m_TipText->SetText(ShardText(m_SkinID, 1));
    PopTip(m_ToolTip->GetRect());
    AudioMgr::Instance().PlayEffect("V2/v2_Tooltip");
}

void StuffPageEmotesGridView::OnShow() {
    SkinGrid::OnShow();
    std::vector<int> emotes;
    for (const EmoteSkin& row : Braxel::SkinService().GetEmoteSkinList()) emotes.push_back(row.skin_id);
    ShowFromStart(std::move(emotes));

    UntilHidden(SkinRepository::Instance().OnSkinStatusChanged.Add(this, [this] { Refresh(); }));
    // At most nine emotes are equipped, so a tap on one can unequip another.
    UntilHidden(PlayerSkinRepository::Instance().OnSkinSelected.Add(this, [this] {
        for (const auto& cell : ActiveCells()) static_cast<StuffPageEmoteCell&>(*cell).ShowUse();
    }));
}

}  // namespace braxel
