#include "ui/kit/page_fit.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(CardFitCtrl);
REGISTER_COMPONENT(PanelFitCtrl);
REGISTER_COMPONENT(PageContentFitCtrl);
REGISTER_COMPONENT(PageVerticalFitCtrl);

namespace {

constexpr float kReferenceHeight = 1920;

}  // namespace

float CalcAdaptHeight(engine::Rect& rect) {
    const float height = rect.Size().y * engine::Screen::Get().Height() / kReferenceHeight;
    rect.SetHeight(height);
    return height / 2;
}

void CardFitCtrl::OnCreate() {
    constexpr float kAbove = 100;
    GetRect().SetHeight(std::min(GetRect().Size().y, engine::Screen::Get().Height() - kAbove));
}

void PanelFitCtrl::OnUpdate() {
    const engine::Vec2 screen = engine::Screen::Get().Size();
    const float scale = std::min(1.f, screen.y / kReferenceHeight);
    GetRect().SetLocalScale({scale, scale, 1});
    GetRect().SetSizeDelta(screen / scale - screen);
}

void PageContentFitCtrl::OnStart() {
    m_PageOriginHeight = m_Page->Size().y;
}

void PageContentFitCtrl::OnUpdate() {
    const float content = m_ScaleContent->Size().y - m_ScaleContent->AnchoredPosition().y;
    m_Page->SetHeight(isQuestsLocked ? questsLockedHeight : std::max(m_PageOriginHeight, content));
}

void PageVerticalFitCtrl::OnUpdate() {
    m_PageRect->SetHeight(m_TargetRect->Size().y - m_TargetRect->AnchoredPosition().y);
}

}  // namespace braxel
