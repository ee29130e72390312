#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace braxel {

// Lets a card be pulled down to close it; a short pull springs back. Other drag sources may call its three
// handlers. Nothing moves while the tutorial runs.
class BounceCloseCtrl : public engine::Component {
public:
    engine::Event<> m_OnClose;

    void OnBeginDrag(engine::PointerEvent& event);
    void OnDrag(engine::PointerEvent& event);
    void OnEndDrag(engine::PointerEvent& event);

    void OnCreate() override;

private:
    float m_UpLimitLength = Value("m_UpLimitLength", 50.f);
    float m_DownCloseLimitLength = Value("m_DownCloseLimitLength", 150.f);
    engine::Vec2 m_OriginPosition{0, 0};
};

}  // namespace braxel
