#include "economy/train/train_service.h"

#include "economy/train/train_repository.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "player/player_repository.h"

namespace braxel {

TrainService& Braxel::TrainService() {
    static braxel::TrainService service;
    return service;
}

bool TrainService::Reached(int cid) const {
    return PlayerRepository::Instance().Get()->Exp >= ConfigeMgr::Instance().m_TrainConfigs.At(cid).need_exp;
}

bool TrainService::IsClaimed(int cid) const {
    return TrainRepository::Instance().m_StatusList[cid].claimed;
}

bool TrainService::HasAnyCanGet() const {
    return std::ranges::any_of(ConfigeMgr::Instance().m_TrainConfigs, [this](const auto& stop) {
        return Reached(stop.first) && !IsClaimed(stop.first);
    });
}

}  // namespace braxel
