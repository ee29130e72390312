#pragma once

#include <string>

#include "academy/map/academy_entity.h"
#include "academy/screens/map/academy_map_star_element.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/animation/ui_animator_element.h"

namespace braxel {

// A chapter on the map: its picture, its name, a dot for each lesson, and a lock while it is closed. A tap
// opens its lessons.
class AcademyMapSectionElement : public engine::Component {
public:
    void Set(const std::string& sectionId, bool isLocked, const AcademyEntity::LessonStates* lessons);
    void SetStar(bool empty);  // if a star can be earned, the chapter shines
    engine::Routine PlayStarAnimationCo();

    const std::string& SectionId() const { return sectionId_; }

    void OnStart() override;

private:
    void ShowLessons(const AcademyEntity::LessonStates& lessons);
    void Shine(bool shines);
    void OnButtonClicked();

    engine::Ref<engine::Button> selectSectionButton = Bind("selectSectionButton");
    engine::Ref<engine::Label> sectionNameTMP = Bind("sectionNameTMP");
    engine::Ref<UIAnimatorElement> lockAnimator = Bind("lockAnimator");
    engine::Ref<engine::Object> lessonPrefab = Bind("lessonPrefab");
    engine::Ref<AcademyMapStarElement> starElement = Bind("starElement");
    engine::Ref<engine::Image> picture_ = Bind("picture");
    engine::Ref<engine::Object> shine_ = Bind("shine");
    engine::Ref<engine::Object> halo_ = Bind("halo");
    engine::Color lockedColor = Value("lockedColor", engine::kWhite);
    engine::Color lockedPicture_ = Value("lockedPicture", engine::kWhite);
    engine::Vec2 _startingPosition{0, 0};
    std::string sectionId_;
    bool _isLocked = true;
};

}  // namespace braxel
