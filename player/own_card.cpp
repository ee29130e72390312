#include "player/own_card.h"

#include "player/player_repository.h"

namespace braxel {

OwnCard OwnCard::Get() {
    const PlayerPtr& player = PlayerRepository::Instance().Get();
    if (player->NickName.Value().empty()) return {"You", ""};
    return {player->NickName, player->Country};
}

}  // namespace braxel
