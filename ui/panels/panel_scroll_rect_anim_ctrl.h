#pragma once

#include "engine/ui/scroll_view.h"
#include "engine/ui/scroller.h"
#include "ui/panels/bounce_close_ctrl.h"

namespace braxel {

enum class PanelScrollMode {
    Tab,          // title and tabs collapse
    ScrollScale,  // the list grows to the top of the card
    ScrollView,   // the list scrolls
};

// A collapsing header: dragging up first collapses title and tabs, then grows the list, then scrolls it;
// dragging down reverses this and finally pulls the card. The list must not handle drags itself.
class PanelScrollRectAnimCtrl : public engine::Component, public engine::DragHandler {
public:
    float Progress() const { return m_Progress; }  // of the header, 0 open to 1 collapsed
    void SetTabProgress(float progress);
    void ChangeMode(PanelScrollMode mode);
    void ResetScrollRect();  // to the top

    PanelScrollMode m_Mode = PanelScrollMode::Tab;

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    using DragStep = void (engine::DragHandler::*)(engine::PointerEvent&);

    void DragTab(engine::PointerEvent& event);
    void DragScrollScale(engine::PointerEvent& event);
    void DragScrollView(engine::PointerEvent& event);
    void EndClosing(engine::PointerEvent& event);
    void Forward(DragStep step, engine::PointerEvent& event);
    engine::Rect& List() const;
    float TopInset() const;
    void SetTopInset(float inset);
    bool IsAtTop() const;

    engine::Ref<engine::Rect> m_TitleRect = Bind("m_TitleRect");
    engine::Ref<engine::Rect> m_SelectTab = BindOptional("m_SelectTab");
    engine::Ref<engine::ScrollView> m_ScrollRect = BindOptional("m_ScrollRect");
    engine::Ref<engine::Scroller> m_Scroller = BindOptional("m_Scroller");
    engine::Ref<BounceCloseCtrl> m_BounceClose = Bind("m_BounceClose");
    float m_SelectTabMax = Value("m_SelectTabMax", 0.f);
    float m_SelectTabMin = Value("m_SelectTabMin", 0.f);
    float m_ScrollViewMax = Value("m_ScrollViewMax", 0.f);
    float m_ScrollViewMin = Value("m_ScrollViewMin", 0.f);
    float m_Progress = 0;
    bool m_InitScroll = false;  // OnBeginDrag was forwarded to the list
    bool m_initClose = false;   // OnBeginDrag was forwarded to the card
};

}  // namespace braxel
