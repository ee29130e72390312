#include "ui/panels/panel_scroll_rect_anim_ctrl.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"

namespace braxel {

using engine::DragHandler;
using engine::PointerEvent;

REGISTER_COMPONENT(PanelScrollRectAnimCtrl);

engine::Rect& PanelScrollRectAnimCtrl::List() const {
    return m_ScrollRect ? m_ScrollRect->GetRect() : m_Scroller->GetRect();
}

float PanelScrollRectAnimCtrl::TopInset() const {
    return -List().OffsetMax().y;
}

void PanelScrollRectAnimCtrl::SetTopInset(float inset) {
    engine::Rect& list = List();
    list.SetOffsets(list.OffsetMin(), {list.OffsetMax().x, -inset});
}

bool PanelScrollRectAnimCtrl::IsAtTop() const {
    return m_ScrollRect ? m_ScrollRect->VerticalNormalizedPosition() >= 1
                        : m_Scroller->NormalizedPosition() <= 0;
}

void PanelScrollRectAnimCtrl::Forward(DragStep step, PointerEvent& event) {
    DragHandler& list = m_ScrollRect ? static_cast<DragHandler&>(*m_ScrollRect) : *m_Scroller;
    (list.*step)(event);
}

void PanelScrollRectAnimCtrl::ChangeMode(PanelScrollMode mode) {
    if (m_Mode == PanelScrollMode::Tab) m_InitScroll = false;
    m_Mode = mode;
}

void PanelScrollRectAnimCtrl::ResetScrollRect() {
    if (m_ScrollRect) {
        m_ScrollRect->SetVerticalNormalizedPosition(1);
    } else {
        m_Scroller->SetPosition(0);
    }
}

void PanelScrollRectAnimCtrl::SetTabProgress(float progress) {
    ChangeMode(PanelScrollMode::Tab);
    const float shown = std::clamp(progress, 0.f, 1.f);
    if (m_SelectTab) {
        m_SelectTab->SetAnchoredPosition(
            {m_SelectTab->AnchoredPosition().x, m_SelectTabMin + shown * (m_SelectTabMax - m_SelectTabMin)});
    }
    m_TitleRect->SetLocalScale({1, 1 - shown, 1});
    SetTopInset(m_ScrollViewMin + shown * (m_ScrollViewMax - m_ScrollViewMin));
    m_Progress = progress;
    if (progress >= 1) ChangeMode(PanelScrollMode::ScrollScale);
}

void PanelScrollRectAnimCtrl::OnBeginDrag(PointerEvent& event) {
    engine::Tween::KillOn(this);
    if (m_Mode == PanelScrollMode::ScrollView) Forward(&DragHandler::OnBeginDrag, event);
    if (m_Mode == PanelScrollMode::Tab) DragTab(event);
}

void PanelScrollRectAnimCtrl::OnDrag(PointerEvent& event) {
    if (m_Mode == PanelScrollMode::Tab) return DragTab(event);
    if (m_Mode == PanelScrollMode::ScrollScale) return DragScrollScale(event);
    DragScrollView(event);
}

void PanelScrollRectAnimCtrl::DragTab(PointerEvent& event) {
    const float range = m_SelectTabMax - m_SelectTabMin;
    const float tabs = m_SelectTab ? m_SelectTab->AnchoredPosition().y : m_SelectTabMin + m_Progress * range;
    SetTabProgress(std::clamp((tabs + event.delta.y - m_SelectTabMin) / range, 0.f, 1.f));
    if (event.delta.y > 0) return EndClosing(event);
    if (m_Progress > 0) return;
    if (!std::exchange(m_initClose, true)) m_BounceClose->OnBeginDrag(event);
    m_BounceClose->OnDrag(event);
}

void PanelScrollRectAnimCtrl::DragScrollScale(PointerEvent& event) {
    const float inset = TopInset();
    if (event.delta.y > 0) {
        SetTopInset(std::max(inset - event.delta.y, 0.f));
        if (TopInset() <= 0) ChangeMode(PanelScrollMode::ScrollView);
    } else {
        if (inset < m_ScrollViewMax) SetTopInset(std::min(inset - event.delta.y, m_ScrollViewMax));
        if (TopInset() >= m_ScrollViewMax) ChangeMode(PanelScrollMode::Tab);
    }
}

void PanelScrollRectAnimCtrl::DragScrollView(PointerEvent& event) {
    if (!std::exchange(m_InitScroll, true)) Forward(&DragHandler::OnBeginDrag, event);
    Forward(&DragHandler::OnDrag, event);
    if (!IsAtTop() || event.delta.y >= 0) return;
    ChangeMode(m_Progress >= 1 ? PanelScrollMode::ScrollScale : PanelScrollMode::Tab);
}

void PanelScrollRectAnimCtrl::EndClosing(PointerEvent& event) {
    if (std::exchange(m_initClose, false)) m_BounceClose->OnEndDrag(event);
}

void PanelScrollRectAnimCtrl::OnEndDrag(PointerEvent& event) {
    EndClosing(event);
    Forward(&DragHandler::OnEndDrag, event);
    m_InitScroll = false;
    // Snap a half-collapsed header to the nearer end.
    if (m_Mode != PanelScrollMode::Tab || m_Progress <= 0) return;
    engine::Tween::Value(this, m_Progress, std::round(m_Progress), 0.15f,
                         [this](float progress) { SetTabProgress(progress); });
}

}  // namespace braxel
