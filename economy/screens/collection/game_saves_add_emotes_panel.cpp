#include "economy/screens/collection/game_saves_add_emotes_panel.h"

#include <algorithm>

#include "chess/game/chess_game_service.h"
#include "economy/screens/collection/squad_emote_panel.h"
#include "engine/scene/component_types.h"
#include "engine/ui/layout.h"
#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "framework/config/look_ups.h"
#include "ui/kit/common_tool_tip.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(GameSavesAddEmotesCell);
REGISTER_COMPONENT(GameSavesAddEmotesGridView);
REGISTER_COMPONENT(GameSavesAddEmotesPanel);

void GameSavesAddEmotesCell::Initialize() {
    m_BtnToolTip->onClick.Add(this, [this] {
        if (m_Data.emoteid() == 0) return GetContext().onAdd();
        GetContext().onToolTip(m_Data, GetRect());
    });
}

void GameSavesAddEmotesCell::UpdateContent(const protodata::LeaveEmote& emote) {
    m_Data = emote;
    const bool isAdd = emote.emoteid() == 0;
    m_BtnAdd->SetActive(isAdd);
    m_Emote->GetObject().SetActive(!isAdd);
    if (isAdd) return;
    m_Emote->m_FileName = GetEmoteSkinInfo(emote.emoteid()).path;
    m_Emote->WaitAtLast(0);
}

void GameSavesAddEmotesPanel::OnCreate() {
    m_GridView->GetContext() = {[this] { ChooseEmote(); },
                                [this](const auto& emote, engine::Rect& cell) { ShowToolTip(emote, cell); }};
    m_GridView->GetScroller().onPositionChanged.Add(this, [this](float, engine::MovedBy) { HideToolTip(); });
}

void GameSavesAddEmotesPanel::SetData(GamePtr game) {
    game_ = std::move(game);
    following_.DisconnectAll();
    following_ += game_->LeaveEmoteList.CollectionChanged.Add(this, [this](const auto&) { ShowEmotes(); });
    ShowEmotes();
}

void GameSavesAddEmotesPanel::ShowEmotes() {
    std::vector<protodata::LeaveEmote> emotes = game_->LeaveEmoteList.Items();
    if (Braxel::ChessGameService().CanLeaveEmote(*game_)) {
        emotes.insert(emotes.begin(), protodata::LeaveEmote());
    }
    HideToolTip();
    m_GridView->UpdateContents(std::move(emotes));
}

void GameSavesAddEmotesPanel::ChooseEmote() {
    HideToolTip();
    PanelMgr::Instance().OpenPanel<SquadEmotePanel>("SquadEmotePanel")->callBack = [game = game_](int emote) {
        Braxel::ChessGameService().LeaveEmote(game, emote);
    };
}

void GameSavesAddEmotesPanel::ShowToolTip(const protodata::LeaveEmote& emote, engine::Rect& cell) {
    constexpr float kMargin = 24, kAbove = 94;  // from the sides of the screen, and from the emote
    AudioMgr::Instance().PlayEffect("V2/v2_Tooltip");
    m_TxtUserName->SetText(emote.playername());
    m_IconCountry->SetSprite(UILoad::LoadCountryFlag(emote.country()));
    m_ToolTip->GetObject().SetActive(true);
    engine::RebuildNow(*m_ToolTip);

    const engine::Vec2 size = m_Back->Size();
    // Doesn't use the pivot, since a press moves it.
    const auto corners = cell.WorldCorners();
    const engine::Vec2 place =
        engine::Vec2(m_Back->ToLocal((corners[0] + corners[2]) / 2.f)) - m_Back->GetArea().Min();
    const float room = m_ToolTip->Size().x / 2 + kMargin;
    const float x = std::clamp(place.x, room, std::max(size.x - room, room));
    m_ToolTip->SetAnchoredPosition({x, place.y + kAbove});
    arrow_->SetAnchoredPosition({place.x - x, arrow_->AnchoredPosition().y});
    PopTip(*m_ToolTip);
}

}  // namespace braxel
