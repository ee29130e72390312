#pragma once

#include "engine/ui/button.h"
#include "ui/kit/clock_manager.h"
#include "ui/panels/fading_panel.h"

namespace braxel {

// Counts down to the deletion of the account. Only cancelling the deletion closes it.
class DeleteAccountPanel : public engine::Component {
public:
    void OnStart() override;
    void OnShow() override;

private:
    engine::Routine CountDown();
    void OnConfirmBtn();

    engine::Ref<FadingPanel> panel_ = Bind(".");
    engine::Ref<engine::Button> m_ConfirmBtn = Bind("m_ConfirmBtn");
    engine::Ref<ClockManager> m_Clock = Bind("m_Clock");
};

}  // namespace braxel
