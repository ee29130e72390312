#include "academy/screens/academy.h"

#include "academy/map/academy_repository.h"
#include "academy/screens/lesson/academy_play.h"
#include "chess/game/game_mgr.h"
#include "framework/audio/audio_mgr.h"
#include "framework/scenes/scene_mgr.h"
#include "net/renewals.h"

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
