#include "social/screens/notices/lobby_notices.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "social/notices/notify_service.h"

namespace braxel {

REGISTER_COMPONENT(LobbyNotices);

void LobbyNotices::OnUpdate() {
    Braxel::NotifyService().TryNextNotify();
}

}  // namespace braxel
