#pragma once

#include "chess/records/game_repository.h"
#include "framework/singleton.h"

namespace braxel {

// The games that are pinned to the profile that was opened last.
class PinGameRepository : public VuvuSingleton<PinGameRepository>, public IGameRepository {
public:
    void Remove(std::int64_t gameID) {
        m_Dic.Remove(gameID);
        onRepositoryChange.Raise();
    }
    void Clean() { m_Dic.Clear(); }
};

}  // namespace braxel
