#include "economy/train/train_repository.h"

#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

using namespace protodata;

void TrainRepository::Init(const S2C_91_get_train_status& status) {
    m_StatusList.Clear();
    Store(status);
}

void TrainRepository::Refresh() {
    NetworkMgr::Instance().Send(SignedRequest<C2S_90_get_train_status>(),
                                [this](const S2C_91_get_train_status& status) { Store(status); });
}

void TrainRepository::Store(const S2C_91_get_train_status& status) {
    for (const TrainGetStatus& stop : status.getstatuslist()) {
        m_StatusList.Set(stop.cid(), {stop.geted(), stop.item() == 1});
    }
}

}  // namespace braxel
