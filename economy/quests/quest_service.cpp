#include "economy/quests/quest_service.h"

#include <algorithm>

#include "framework/braxel.h"

namespace braxel {

QuestService& Braxel::QuestService() {
    static braxel::QuestService service;
    return service;
}

QuestPtr QuestService::GetQuestEntity(std::int64_t questUID) const {
    const auto& quests = QuestRepository::Instance().m_QuestList;
    const auto quest =
        std::ranges::find(quests, questUID, [](const QuestPtr& one) { return one->Uid.Value(); });
    return quest == quests.end() ? nullptr : *quest;
}

}  // namespace braxel
