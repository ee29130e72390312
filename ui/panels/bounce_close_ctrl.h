#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace braxel {

// Closes a card that is pulled down; after a short pull it springs back. Other sources of drags can call its
// three handlers. The card doesn't move during tutorials.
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
