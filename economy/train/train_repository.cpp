#include "economy/train/train_repository.h"

namespace braxel {

void TrainRepository::Init(const protodata::S2C_91_get_train_status& status) {
    m_StatusList.Clear();
    for (const auto& stop : status.getstatuslist()) {
        m_StatusList.Set(stop.cid(), {stop.geted(), stop.item() == 1});
    }
}

}  // namespace braxel
