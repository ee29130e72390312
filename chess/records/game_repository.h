#pragma once

#include <cstdint>
#include <vector>

#include "chess/records/game_entity.h"
#include "framework/observable_dictionary.h"

namespace braxel {

// Games by their ids, in the order in which they were added. A game that is saved again keeps its place.
class IGameRepository {
public:
    virtual ~IGameRepository() = default;

    GamePtr Get(std::int64_t gameID) const { return m_Dic[gameID]; }
    virtual void Save(GamePtr entity);
    virtual std::vector<std::int64_t> GetGameList() const { return m_Dic.Keys(); }
    const ObservableDictionary<std::int64_t, GamePtr>& Games() const { return m_Dic; }

    engine::Event<> onRepositoryChange;

protected:
    using Records = google::protobuf::RepeatedPtrField<protodata::GameInfoData>;

    ObservableDictionary<std::int64_t, GamePtr> m_Dic;
};

}  // namespace braxel
