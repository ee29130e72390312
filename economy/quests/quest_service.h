#pragma once

#include "economy/quests/quest_repository.h"

namespace braxel {

class QuestService {
public:
    QuestPtr GetQuestEntity(std::int64_t questUID) const;  // none when it has left the list
};

}  // namespace braxel
