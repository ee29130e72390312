#include "economy/quests/quest_repository.h"

#include <algorithm>
#include <tuple>

#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

using namespace protodata;

QuestEntity::QuestEntity(const QuestData& data)
    : Uid(data.uid()),
      Cid(data.cid()),
      Completed(data.completed()),
      RewardGetted(data.rewardgetted()),
      CreationTime(data.creationtime()),
      Progress(data.progress()),
      PuzzleList(data.puzzlelist().begin(), data.puzzlelist().end()) {}

void QuestRepository::ReqQuestStatus() {
    NetworkMgr::Instance().Send(SignedRequest<C2S_366_get_quest_status>(),
                                [this](const S2C_367_get_quest_status& status) { SetQuestStatus(status); });
}

void QuestRepository::SetQuestStatus(const S2C_367_get_quest_status& status) {
    m_RefreshTime = status.refreshtime();
    m_QuestList.clear();
    for (const QuestData& quest : status.questlist()) {
        if (quest.completed() && quest.rewardgetted()) continue;
        m_QuestList.push_back(std::make_shared<QuestEntity>(quest));
    }
    SortQuestList();
    OnQuestChange.Raise();
}

void QuestRepository::SortQuestList() {
    std::ranges::stable_sort(m_QuestList, {}, [](const QuestPtr& quest) {
        return std::tuple(quest->RewardGetted.Value(), !quest->Completed.Value(), quest->CreationTime.Value());
    });
}

}  // namespace braxel
