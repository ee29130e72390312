#include "social/screens/squads/squad_ok_panel.h"

#include "engine/scene/component_types.h"
#include "engine/text/format.h"

namespace braxel {

REGISTER_COMPONENT(SquadOKPanel);

void SquadOKPanel::OnCreate() {
    btn_ok->onClick.Add(this, [this] { card_->AskToClose(); });
    card_->onCloseAsked.Add(this, [this] {
        card_->Close([squad = squadData, then = callBack] {
            if (squad && then) then(squad);
        });
    });
}

void SquadOKPanel::SetInfo(SquadPtr squad, std::function<void(SquadPtr)> onClose, const std::string& tip) {
    squadData = squad;
    callBack = std::move(onClose);
    if (!squad) return text_tip->SetText(tip);
    if (squad->squadstatus() == protodata::BE_DELETED) {
        text_tip->SetText(engine::Format("[{0}] removed you, free to join a new Squad!", squad->name()));
    } else if (squad->squadstatus() == protodata::DISBAND) {
        text_tip->SetText(engine::Format("[{0}] has been disbanded, join a new Squad!", squad->name()));
    }
}

}  // namespace braxel
