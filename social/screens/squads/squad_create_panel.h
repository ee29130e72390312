#pragma once

#include <functional>

#include "engine/ui/input_field.h"
#include "social/squads/squad_repository.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Creates a squad. The server validates the name while the player types it.
class SquadCreatePanel : public engine::Component {
public:
    std::function<void(SquadPtr)> callBack;  // called when the squad exists

    void OnCreate() override;
    void OnStart() override;

private:
    void OnInputChanged(const std::string& content);
    engine::Routine CheckName(std::string content);
    void ShowCreate(bool show);
    void OnClickCreate();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::InputField> input_squadName = Bind("trsTop/input_squadName");
    engine::Ref<engine::Button> btn_create = Bind("trsTop/btn_create");
    engine::Ref<engine::Button> btn_cancel = Bind("trsTop/btn_cancel");
    engine::Ref<engine::Label> trsErrorTip = Bind("trsTop/trsErrorTip");     // too short or too long
    engine::Ref<engine::Object> trsErrorTip2 = Bind("trsTop/trsErrorTip2");  // refused by the server
    engine::RoutineHandle cor_checkName;
    bool createsWhenChecked_ = false;  // Enter was pressed before the server had validated the name
};

}  // namespace braxel
