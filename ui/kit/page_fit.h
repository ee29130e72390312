#pragma once

#include "engine/scene/component.h"
#include "engine/scene/rect.h"

namespace braxel {

// Makes a card as much higher as the screen is higher than 1080 x 1920, and answers half its new height.
float CalcAdaptHeight(engine::Rect& rect);

// On low screens a card is lower than it should be, so that its head stays in view. Its parts hang from its
// edges.
class CardFitCtrl : public engine::Component {
public:
    void SetHeight(float height);  // instead of the authored one

    void OnCreate() override;

private:
    void Fit();

    float height_ = 0;
};

// A whole screen with nothing to scroll: where it is lower than authored, it is shown smaller instead of its
// parts covering each other.
class ScreenFitCtrl : public engine::Component {
public:
    void OnCreate() override;

private:
    void Fit();
};

// Gives a page the height of its content, and never less than it was authored with.
class PageContentFitCtrl : public engine::Component {
public:
    bool isQuestsLocked = false;  // for new players the page ends earlier

    void OnStart() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::Rect> m_Page = Bind("m_Page");
    engine::Ref<engine::Rect> m_ScaleContent = Bind("m_ScaleContent");
    float questsLockedHeight = Value("questsLockedHeight", 0.f);
    float m_PageOriginHeight = 0;
};

// Ends a page where another rectangle ends.
class PageVerticalFitCtrl : public engine::Component {
public:
    void OnUpdate() override;

private:
    engine::Ref<engine::Rect> m_TargetRect = Bind("m_TargetRect");
    engine::Ref<engine::Rect> m_PageRect = Bind("m_PageRect");
};

}  // namespace braxel
