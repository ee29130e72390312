#pragma once

#include <string>

#include "academy/screens/map/academy_lessons_panel_item.h"
#include "engine/scene/object.h"
#include "ui/kit/page_fit.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Shows the lessons of one chapter, and its practice once enough of them are completed.
class AcademyLessonsPanel : public engine::Component {
public:
    void Set(const std::string& sectionId);  // call right after opening the panel

    void OnCreate() override;
    void OnStart() override;

private:
    // The part of the map that is visible at the top of the card.
    struct Place : engine::Fields {
        std::string chapter = Value("chapter", "");
        std::shared_ptr<const engine::Sprite> picture =
            Value("picture", std::shared_ptr<const engine::Sprite>());
        float land = Value("land", 0.f);  // how far the landscape is pushed up
    };

    void ComeBack();
    void ShowPlace();
    void ShowLessons();
    void InitializePracticePanel();
    void FitHead();
    void EnterPracticeMode();

    engine::Ref<PopUpCard> m_Card = Bind(".");
    engine::Ref<CardFitCtrl> m_Back = Bind("m_Back");
    engine::Ref<engine::Label> titleTMP = Bind("titleTMP");
    engine::Ref<engine::Object> lessonPrefab = Bind("lessonPrefab");
    engine::Ref<engine::Object> practicePanelGO = Bind("practicePanelGO");
    engine::Ref<engine::Object> starGO = Bind("starGO");
    engine::Ref<engine::Button> practiceButton = Bind("practiceButton");
    engine::Ref<engine::Object> disabled_ = Bind("disabled");
    engine::Ref<engine::Label> disabledTextTMP = Bind("disabledTextTMP");
    engine::Ref<engine::Rect> place_ = Bind("place");
    engine::Ref<engine::Rect> land_ = Bind("land");
    engine::Ref<engine::Image> picture_ = Bind("picture");
    engine::Ref<engine::Rect> rows_ = Bind("rows");
    engine::Records<Place> places_ = List("place");
    std::string _sectionId;
};

}  // namespace braxel
