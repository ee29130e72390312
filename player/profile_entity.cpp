#include "player/profile_entity.h"

#include "player/player_repository.h"

namespace braxel {
namespace {

std::vector<GamePtr> PinnedOf(const protodata::ProfileData& data) {
    std::vector<GamePtr> games;
    for (const auto& game : data.pinnedgamelist()) {
        games.push_back(std::make_shared<GameEntity>(game, data.uid()));
    }
    return games;
}

}  // namespace

ProfileEntity::ProfileEntity(protodata::ProfileData data)
    : Data(std::move(data)), PinnedGames(PinnedOf(Data)) {}

bool ProfileEntity::IsOwn() const {
    return Data.uid() == PlayerRepository::Instance().Get()->UID;
}

}  // namespace braxel
