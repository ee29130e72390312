#include "chess/records/game_repository.h"

namespace braxel {

void IGameRepository::Save(GamePtr entity) {
    const std::int64_t id = entity->GameID;
    m_Dic.Set(id, std::move(entity));
    onRepositoryChange.Raise();
}

}  // namespace braxel
