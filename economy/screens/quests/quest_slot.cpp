#include "economy/screens/quests/quest_slot.h"

#include "engine/scene/component_types.h"
#include "protocol/limits.h"

namespace braxel {

REGISTER_COMPONENT(QuestSlot);

void QuestSlot::SetData(std::size_t i) {
    const auto& quests = QuestRepository::Instance().m_QuestList;
    m_Quest = i < quests.size() ? quests[i] : nullptr;
    Face face = i > quests.size() ? Face::Next : Face::Refresh;
    if (m_Quest && !m_Quest->RewardGetted) face = m_Quest->Completed ? Face::Done : Face::New;
    m_ItemDone->SetActive(face == Face::Done);
    m_ItemNew->SetActive(face == Face::New);
    m_ItemRefresh->SetActive(face == Face::Refresh);
    m_ItemNext->SetActive(face == Face::Next);
    OnFace(face);
}

void QuestSlot::OnShow() {
    StartRoutine(Count());
}

engine::Routine QuestSlot::Count() {
    for (;;) {
        const int left = QuestRepository::Instance().LeftTime();
        m_TimeRefresh->ManualUpdateRotate();
        m_TimeRefresh->SetRemainTime(std::max(left, 0));
        m_IconStarProgress->SetFill(1 - static_cast<float>(left) / protodata::kQuestPause);
        co_await engine::Seconds{1};
    }
}

}  // namespace braxel
