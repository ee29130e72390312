#include "economy/train/train_service.h"

#include <algorithm>

#include "economy/train/train_repository.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "player/player_repository.h"

namespace braxel {
namespace {

const OrderedMap<int, LevelEXP>& Stops() {
    return ConfigeMgr::Instance().m_TrainConfigs;
}

int Experience() {
    return PlayerRepository::Instance().Get()->Exp;
}

// Returns the experience that a stop requires; 0 before the first one.
int ExpOf(int cid) {
    const LevelEXP* stop = Stops().Find(cid);
    return stop ? stop->need_exp : 0;
}

}  // namespace

TrainService& Braxel::TrainService() {
    static braxel::TrainService service;
    return service;
}

bool TrainService::HasAnyCanGet() const {
    return std::ranges::any_of(
        Stops(), [this](const auto& stop) { return Reached(stop.first) && !IsClaimed(stop.first); });
}

bool TrainService::Reached(int cid) const {
    return Stops().ContainsKey(cid) && Experience() >= ExpOf(cid);
}

bool TrainService::IsClaimed(int cid) const {
    return TrainRepository::Instance().m_StatusList[cid].claimed;
}

bool TrainService::IsLeftRewardClaimed(int cid) const {
    return IsClaimed(cid) && TrainRepository::Instance().m_StatusList[cid].leftRewardClaimed;
}

int TrainService::GetCurrentMaxLevel() const {
    int last = 0;
    for (const auto& [cid, stop] : Stops()) {
        last = cid;
        if (!Reached(cid)) break;
    }
    return last;
}

float TrainService::GetRewardProgress(int cid) const {
    if (Reached(cid)) return 1;
    if (!Stops().ContainsKey(cid)) return 0;
    return std::max(static_cast<float>(GetLevelCurrentExp(cid)) / static_cast<float>(GetNeedExp(cid)), 0.f);
}

int TrainService::GetLevelCurrentExp(int cid) const {
    return Experience() - ExpOf(cid - 1);
}

int TrainService::GetNeedExp(int cid) const {
    return ExpOf(cid) - ExpOf(cid - 1);
}

}  // namespace braxel
