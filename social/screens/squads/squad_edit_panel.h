#pragma once

#include "engine/text/label.h"
#include "engine/ui/input_field.h"
#include "social/squads/squad_repository.h"
#include "ui/kit/setting_toggle_ctrl.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The settings for a squad's leader: the motto, who can join, the members, and disbanding the squad.
class SquadEditPanel : public engine::Component {
public:
    SquadPtr squadData;  // the record of the squad list

    void OnCreate() override;
    void OnStart() override;

private:
    void AddMember(const protodata::SquadMemeberData& member, std::size_t place);
    void OnClickRemove(std::int64_t member, engine::Button& remove, engine::Object& row);
    void OnClickDone();
    void OnClickDisband();
    void Disband();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::InputField> input_squadMotto = Bind("input_squadMotto");
    engine::Ref<SettingToggleCtrl> toggle_ = Bind("trsOpenOrClose/Switch");
    engine::Ref<engine::Object> trsOpenOrClose = Bind("trsOpenOrClose");
    engine::Ref<engine::Object> gridEdit = Bind("gridEdit");
    engine::Ref<engine::Object> demoEditMember = Bind("demoEditMember");
    engine::Ref<engine::Button> btnDisband = Bind("btnDisband");
    engine::Ref<engine::Button> btnCancel = Bind("Buttons/m_CancelBtn");
    engine::Ref<engine::Button> btnDone = Bind("Buttons/m_ConfirmBtn");
};

}  // namespace braxel
