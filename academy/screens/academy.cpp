#include "academy/screens/academy.h"

#include "academy/map/academy_repository.h"
#include "academy/screens/lesson/academy_play.h"
#include "chess/game/game_mgr.h"
#include "framework/audio/audio_mgr.h"
#include "framework/local_player.h"
#include "framework/scenes/scene_mgr.h"
#include "net/login/login_steps.h"
#include "net/renewals.h"
#include "onboarding/screens/path_start.h"
#include "onboarding/screens/tutorial_panel.h"

namespace braxel {
namespace {

// The music continues after the scene, until the next one changes it.
class SceneAcademy : public Scene {
public:
    void Entry(const SceneParam& param) override {
        const auto& academy = dynamic_cast<const AcademySceneParam&>(param);
        GameMgr::Instance().SetService(std::make_unique<AcademyPlay>(academy));
    }
    void OnLoaded() override {
        AudioMgr::Instance().PlayBGM("flowers", 0.5f);
        GameMgr::Instance().Service()->OnSceneLoaded();
    }
    void Exit() override { GameMgr::Instance().DisposeGame(); }
};

}  // namespace

void StartAcademy() {
    SceneMgr::Instance().SetScene(ESceneType::ACADEMY, std::make_unique<SceneAcademy>());
    LoginSteps::Get().enterPuzzle = [] { StartPath(TutorialPathType::Puzzles); };
    ITutorialStage::Open = &TutorialPanel::Open;
    ITutorialStage::Close = &TutorialPanel::Close;
    // The chapters that offer a skill star change every day.
    Renewals::On(
        [] {
            const AcademyRepository& academy = AcademyRepository::Instance();
            return academy.SkillStarsUnlocked()
                       ? academy.AcademyEntity.Value()->MapSkillStarChapterListRefreshTime
                       : 0;
        },
        [] { AcademyRepository::Instance().GetAcademyMapStatus(); });
}

}  // namespace braxel
