#include "net/disconnect_notice.h"

#include "net/net_panels.h"

namespace braxel {

void DisconnectNotice::Open(Cause cause) {
    causes_ |= cause;
    NetPanels::Get().openDisconnect();
}

void DisconnectNotice::Close(Cause cause) {
    if (causes_ == 0) return;
    causes_ &= ~cause;
    if (causes_ == 0) NetPanels::Get().closeDisconnect();
}

}  // namespace braxel
