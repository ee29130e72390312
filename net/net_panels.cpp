#include "net/net_panels.h"

namespace braxel {

NetPanels& NetPanels::Get() {
    static NetPanels panels;
    return panels;
}

}  // namespace braxel
