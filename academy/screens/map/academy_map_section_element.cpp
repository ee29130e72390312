#include "academy/screens/map/academy_map_section_element.h"

#include "academy/map/academy_repository.h"
#include "academy/screens/map/academy_lessons_panel.h"
#include "academy/screens/map/academy_map_manager.h"
#include "engine/scene/component_types.h"
#include "ui/kit/pointer_trigger_listener.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

void AcademyMapSectionElement::OnStart() {
    constexpr engine::Vec2 kPressed{-8, -8};
    _startingPosition = GetRect().AnchoredPosition();
    selectSectionButton->onClick.Add(this, &AcademyMapSectionElement::OnButtonClicked);
    PointerTriggerListener& listener = PointerTriggerListener::Get(selectSectionButton->GetObject());
    listener.onDown.Add(
        this, [this, kPressed](auto&) { GetRect().SetAnchoredPosition(_startingPosition + kPressed); });
    listener.onUp.Add(this, [this](auto&) { GetRect().SetAnchoredPosition(_startingPosition); });
}

void AcademyMapSectionElement::Set(const std::string& sectionId, bool isLocked,
                                   const AcademyEntity::LessonStates* lessons) {
    sectionId_ = sectionId;
    _isLocked = isLocked;
    sectionNameTMP->SetText(sectionId);
    sectionNameTMP->SetColor(isLocked ? lockedColor : engine::kWhite);
    picture_->SetColor(isLocked ? lockedPicture_ : engine::kWhite);
    lessonPrefab->SetActive(false);
    lessonPrefab->Parent()->SetActive(!isLocked);
    lockAnimator->GetObject().SetActive(isLocked);
    if (isLocked) lockAnimator->PlayAnimation("In");
    if (!isLocked && lessons) ShowLessons(*lessons);
}

void AcademyMapSectionElement::ShowLessons(const AcademyEntity::LessonStates& lessons) {
    engine::Object& dots = *lessonPrefab->Parent();
    while (dots.ChildCount() <= lessons.Count()) lessonPrefab->Copy(&dots).SetActive(true);
    const auto completed = static_cast<std::size_t>(AcademyRepository::CompletedLessons(lessons));
    for (std::size_t i = 1; i < dots.ChildCount(); ++i) {  // the first one is the template
        dots.Child(i).Find("Fill")->SetActive(i <= completed);
    }
}

void AcademyMapSectionElement::SetStar(bool empty) {
    starElement->Set(empty);
    Shine(!empty && !_isLocked);
}

void AcademyMapSectionElement::Shine(bool shines) {
    shine_->SetActive(shines);
    halo_->SetActive(shines);
}

engine::Routine AcademyMapSectionElement::PlayStarAnimationCo() {
    co_await starElement->PlayStarAnimationCo();
    Shine(false);
}

void AcademyMapSectionElement::OnButtonClicked() {
    if (_isLocked) return AcademyMapManager::PlayLockedSectionTutorial();
    PanelMgr::Instance().OpenPanel<AcademyLessonsPanel>("AcademyLessonsPanel")->Set(sectionId_);
}

REGISTER_COMPONENT(AcademyMapSectionElement);

}  // namespace braxel
