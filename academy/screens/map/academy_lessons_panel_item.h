#pragma once

#include <string>

#include "engine/anim/particle_system.h"
#include "engine/render/image.h"
#include "engine/scene/rect.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// One lesson of a chapter. A completed one can be played again.
class AcademyLessonsPanelItem : public engine::Component {
public:
    void Set(const std::string& lessonName, const std::string& lessonDescription, int number, int lessonId,
             bool isCompleted);

private:
    void OpenLesson();
    engine::Routine PlayCheckmarkAnimationCo(int number);

    engine::Ref<engine::Label> lessonNameTMP = Bind("lessonNameTMP");
    engine::Ref<engine::Label> lessonDescriptionTMP = Bind("lessonDescriptionTMP");
    engine::Ref<engine::Label> lessonNumberTMP = Bind("lessonNumberTMP");
    engine::Ref<engine::Button> openButton = Bind("openButton");
    engine::Ref<engine::Button> openCompletedButton = Bind("openCompletedButton");
    engine::Ref<engine::Rect> checkmarkRT = Bind("checkmarkRT");
    engine::Ref<engine::ParticleSystem> spawnParticles = Bind("spawnParticles");
    int _lessonId = 0;
};

}  // namespace braxel
