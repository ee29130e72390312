#pragma once

#include "engine/render/image.h"
#include "social/squads/squad_repository.h"
#include "ui/kit/waiting_button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The package for a player's first squad.
class SquadGetRewardPanel : public engine::Component {
public:
    SquadPtr squadData;

    void OnCreate() override;

private:
    void OnClickGet();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Image> package_ = Bind("Package");
    engine::Ref<engine::Button> btn_get = Bind("btn_get");
    engine::Ref<WaitingButton> waiting_ = Bind("btn_get");
};

}  // namespace braxel
