#pragma once

#include "economy/quests/quest_repository.h"

namespace braxel {

class QuestService {
public:
    QuestPtr GetQuestEntity(std::int64_t questUID) const;  // null if it isn't in the list any more
};

}  // namespace braxel
