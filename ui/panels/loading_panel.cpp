#include "ui/panels/loading_panel.h"

#include <chrono>
#include <filesystem>

#include "chess/rules/piece.h"
#include "engine/core/random.h"
#include "engine/data/resources.h"
#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/scene/template.h"
#include "engine/text/format.h"
#include "framework/config/confige_mgr.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(LoadingPanel);

namespace {

// All templates, read a few in each frame and kept, so that no later screen has to wait for its own.
class TemplateReader {
public:
    static TemplateReader& Get() {
        static TemplateReader& reader = *new TemplateReader;
        return reader;
    }

    void Continue() {
        using Clock = std::chrono::steady_clock;
        constexpr std::chrono::milliseconds kShareOfFrame(3);
        for (const auto end = Clock::now() + kShareOfFrame; !paths_.empty() && Clock::now() < end;) {
            kept_.push_back(engine::Resources::Get().Load<engine::Template>(paths_.back()));
            paths_.pop_back();
        }
    }

private:
    TemplateReader() {
        const std::filesystem::path& root = engine::Resources::Get().Root();
        for (const char* folder : {"Scenes", "ModelPrefabs", "UIPrefab"}) {
            std::error_code missing;
            for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder, missing)) {
                if (file.path().extension() != ".xml") continue;
                paths_.push_back(file.path().lexically_relative(root).replace_extension().string());
            }
        }
        paths_.push_back("UIPrefab/LobbyPanel");  // needed first
    }

    std::vector<std::string> paths_;  // those still to read, from the end
    std::vector<std::shared_ptr<const engine::Template>> kept_;
};

}  // namespace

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
    // Pictures take a moment to load, so there is one piece a frame.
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
    TemplateReader::Get().Continue();
    if (_targetTime >= 1) return;
    _timelineNormalizedTime += (_targetTime - _timelineNormalizedTime) * lerpValue;
    playableDirector->SetTime(playableDirector->Length() * _timelineNormalizedTime);
    playableDirector->Evaluate();
}

void LoadingPanel::OnLateUpdate() {
    GetObject().MoveLast();
    // What the player must see or answer before anything can load.
    for (const char* name : {"LoginPanel", "DisconnectPanel", "GameUpdatePanel", "SingleConfirmPanel"}) {
        const auto panel = PanelMgr::Instance().GetPanel<engine::Object>(name);
        if (panel && panel->Parent() == GetObject().Parent()) panel->MoveLast();
    }
}

}  // namespace braxel
