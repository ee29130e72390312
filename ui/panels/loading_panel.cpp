#include "ui/panels/loading_panel.h"

#include "chess/rules/piece.h"
#include "engine/core/random.h"
#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/config/confige_mgr.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(LoadingPanel);

void LoadingPanel::OnStart() {
    if (!dressingTop_.IsRunning()) InitPanel();
    playableDirector->onStopped.Add(this, [this] { PanelMgr::Instance().ClosePanel(GetObject()); });
}

void LoadingPanel::Restart() {
    playableDirector->Pause();
    _targetTime = _timelineNormalizedTime = 0;
    if (m_PlayerText) m_PlayerText->SetText("");
    loadingGO->SetActive(true);
    InitPanel();
}

void LoadingPanel::InitPanel() {
    dressingTop_.Stop();
    dressingBottom_.Stop();
    dressingTop_ = StartRoutine(Dress(&topPiecesTransforms, "B"));
    dressingBottom_ = StartRoutine(Dress(&bottomPiecesTransforms, "W"));
}

engine::Routine LoadingPanel::Dress(const Pieces* pieces, std::string color) {
    std::vector<PieceSkin> skins;
    for (const auto& [key, skin] : ConfigeMgr::Instance().m_PieceSkinConfigs) {
        if (skin.color == color) skins.push_back(skin);
    }
    if (skins.empty()) co_return;
    skins = engine::Random::Get().Shuffled(std::move(skins));
    // Loads one picture per frame, since each takes a moment.
    for (std::size_t i = 0; i < pieces->size(); ++i) {
        const PieceSkin& skin = skins[i % skins.size()];
        const engine::Object& piece = *(*pieces)[i];
        if (const auto shadow = piece.Find<engine::Image>("PieceShadow")) {
            shadow->SetSprite(UILoad::GetPieceShadow(Piece::King, skin.skin_id, skin.unlock_phase));
        }
        if (const auto sprite = piece.Find<engine::Image>("PieceSprite")) {
            sprite->SetSprite(UILoad::GetPieceSprite(Piece::King, skin.skin_id, skin.unlock_phase));
        }
        co_await engine::NextFrame{};
    }
}

void LoadingPanel::SetProgress(float p) {
    _targetTime = p;
    if (p == 1) playableDirector->Play();
}

void LoadingPanel::SetPlayer(int playing) {
    if (m_PlayerText) m_PlayerText->SetText(engine::Format("{0:N0} currently playing!", playing));
    loadingGO->SetActive(false);
}

void LoadingPanel::OnUpdate() {
    onCovering.Raise();
    if (_targetTime >= 1) return;
    _timelineNormalizedTime += (_targetTime - _timelineNormalizedTime) * lerpValue;
    playableDirector->SetTime(playableDirector->Length() * _timelineNormalizedTime);
    playableDirector->Evaluate();
}

void LoadingPanel::OnLateUpdate() {
    GetObject().MoveLast();
    // These panels stay above the loading screen, and nothing loads until the player has answered them.
    for (const char* name : {"LoginPanel", "DisconnectPanel", "GameUpdatePanel", "SingleConfirmPanel"}) {
        const auto panel = PanelMgr::Instance().GetPanel<engine::Object>(name);
        if (panel && panel->Parent() == GetObject().Parent()) panel->MoveLast();
    }
}

}  // namespace braxel
