#include "ui/kit/page_fit.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(CardFitCtrl);
REGISTER_COMPONENT(PageContentFitCtrl);
REGISTER_COMPONENT(PageVerticalFitCtrl);
REGISTER_COMPONENT(ScreenFitCtrl);
REGISTER_COMPONENT(WindowWidthCtrl);

namespace {

constexpr float kReferenceHeight = 1920;

}  // namespace

float CalcAdaptHeight(engine::Rect& rect) {
    const float height = rect.Size().y * engine::Screen::Get().Height() / kReferenceHeight;
    rect.SetHeight(height);
    return height / 2;
}

void CardFitCtrl::OnCreate() {
    engine::Screen::Get().onResized.Add(this, &CardFitCtrl::Fit);
    SetHeight(GetRect().Size().y);
}

void CardFitCtrl::SetHeight(float height) {
    height_ = height;
    Fit();
}

void CardFitCtrl::Fit() {
    constexpr float kAbove = 100;
    GetRect().SetHeight(std::min(height_, engine::Screen::Get().Height() - kAbove));
}

void ScreenFitCtrl::OnCreate() {
    engine::Screen::Get().onResized.Add(this, &ScreenFitCtrl::Fit);
    Fit();
}

void ScreenFitCtrl::Fit() {
    const float height = engine::Screen::Get().Height();
    GetRect().SetSizeDelta({0, std::max(0.f, kReferenceHeight - height)});
    GetRect().SetLocalScale(std::min(1.f, height / kReferenceHeight));
}

void WindowWidthCtrl::OnCreate() {
    engine::Screen::Get().onResized.Add(this, &WindowWidthCtrl::Fit);
    Fit();
}

void WindowWidthCtrl::Fit() {
    const engine::Screen& screen = engine::Screen::Get();
    GetRect().SetWidth(static_cast<float>(screen.DrawnSize().x) / screen.PixelsPerUnit());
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
