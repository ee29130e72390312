#pragma once

#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Actions on the account as a whole.
class ManageAccountPanel : public engine::Component {
public:
    void OnReportIssue();
    void OnDisableAccount();
    void OnDeleteAccount();

    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Button> m_ReportIssue = Bind("m_ReportIssue");
    engine::Ref<engine::Button> m_DisableAccount = Bind("m_DisableAccount");
    engine::Ref<engine::Button> m_DeleteAccount = Bind("m_DeleteAccount");
};

}  // namespace braxel
