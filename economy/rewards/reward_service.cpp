#include "economy/rewards/reward_service.h"

#include "economy/skins/skin_service.h"
#include "framework/braxel.h"
#include "player/player_repository.h"

namespace braxel {
namespace {

template <class Reply>
void Book(const Reply& reply) {
    PlayerRepository& player = PlayerRepository::Instance();
    player.UpdateExp(reply.exp());
    player.UpdateGold(reply.addcoins());
    player.UpdateDiamonds(reply.adddiamonds());
    for (const auto& list : {reply.addskinlist(), reply.subaddskinlist()}) {
        for (const auto& skin : list) Braxel::SkinService().AddSkinChip(skin.skinid(), skin.addskinchips());
    }
}

}  // namespace

RewardService& Braxel::RewardService() {
    static braxel::RewardService service;
    return service;
}

void RewardService::PuzzleRewardDistribute(const protodata::S2C_313_get_boss_progress_reward& data) {
    Book(data);
}

}  // namespace braxel
