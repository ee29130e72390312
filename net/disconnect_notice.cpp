#include "net/disconnect_notice.h"

#include "net/net_panels.h"

namespace braxel {
namespace {

int causes = 0;

}  // namespace

void DisconnectNotice::Open(Cause cause) {
    causes |= cause;
    NetPanels::Get().openDisconnect();
}

void DisconnectNotice::Close(Cause cause) {
    if (causes == 0) return;
    causes &= ~cause;
    if (causes == 0) NetPanels::Get().closeDisconnect();
}

}  // namespace braxel
