#include "ui/panels/pop_up_card.h"

#include "engine/scene/component_types.h"
#include "engine/ui/input_router.h"
#include "ui/kit/event_trigger_listener.h"
#include "ui/panels/bounce_close_ctrl.h"
#include "ui/panels/panel_anim_util.h"

namespace braxel {

REGISTER_COMPONENT(PopUpCard);

void PopUpCard::OnCreate() {
    engine::InputRouter::Get().BeginGracePeriod(GetRect(),
                                                PanelAnimUtil::kCardSeconds + engine::InputRouter::kReaction);
    if (const auto pull = m_Back->GetObject().Get<BounceCloseCtrl>()) {
        pull->m_OnClose.Add(this, &PopUpCard::AskToClose);
    }
    if (m_CloseBtn) m_CloseBtn->onClick.Add(this, &PopUpCard::AskToClose);
    EventTriggerListener& backdrop = EventTriggerListener::Get(m_GreyBack->GetObject());
    if (!modal_) backdrop.onClick.Add(this, [this](engine::PointerEvent&) { AskToClose(); });
}

void PopUpCard::OnStart() {
    PanelAnimUtil::CardPopUpAnim(*m_Back, restY_, *m_GreyBack, {}, popUpSound_);
}

void PopUpCard::AskToClose() {
    if (onCloseAsked.HasListeners()) {
        onCloseAsked.Raise();
    } else {
        Close();
    }
}

void PopUpCard::Close(std::function<void()> onEnd) {
    // If the card closes by itself, taps on what it covered are ignored for a moment. After a tap on the
    // card, the player expects it to close.
    if (!engine::InputRouter::Get().ClickedLast(GetObject())) {
        engine::InputRouter::Get().BeginGracePeriod(*m_Back);
    }
    PanelAnimUtil::CardDownAnim(*m_Back, *m_GreyBack, GetObject(), std::move(onEnd));
}

}  // namespace braxel
