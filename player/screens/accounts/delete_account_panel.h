#pragma once

#include "engine/render/group.h"
#include "engine/ui/button.h"
#include "ui/kit/clock_manager.h"

namespace braxel {

// Counts down to the account's end. Only the change of mind closes it.
class DeleteAccountPanel : public engine::Component {
public:
    void OnStart() override;

private:
    engine::Routine CountDown();
    void OnConfirmBtn();

    engine::Ref<engine::Graphic> m_GreyBack = Bind("m_GreyBack");
    engine::Ref<engine::Group> notice_ = Bind("Notice");
    engine::Ref<engine::Button> m_ConfirmBtn = Bind("m_ConfirmBtn");
    engine::Ref<ClockManager> m_Clock = Bind("m_Clock");
};

}  // namespace braxel
