#include "player/screens/accounts/loading_exist_profile_panel.h"

#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "net/login/login_service.h"
#include "player/player_service.h"

namespace braxel {

REGISTER_COMPONENT(LoadingExistProfilePanel);

void LoadingExistProfilePanel::SetToken(const OutsideAccount& account, const protodata::UserData& profile) {
    std::string text = profile.nickname().empty()
                           ? "This account belongs to another profile."
                           : engine::Format("{0}: Level {1}", profile.nickname(), profile.level());
    text += "\nYour present profile stays on this device, under \"Accounts\".";
    question_->Ask("Restore Previous Profile", text, "Restore", [account] {
        Braxel::PlayerService().SetSyncedAccount();
        Braxel::LoginService().LoginWith(account);
    });
}

}  // namespace braxel
