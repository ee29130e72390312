#include "economy/screens/train/train_stop.h"

#include "economy/train/train_service.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"

namespace braxel {

REGISTER_COMPONENT(TrainStop);

void TrainStop::Set(const LevelEXP& train) {
    const TrainService& service = Braxel::TrainService();
    const auto updateBoth = [this, cid = train.cid] {
        for (const auto& reward : rewards_) reward->UpdateState();
        ShowChoice(cid);
    };
    rewards_[0]->SetTrainData(train, true, updateBoth);
    rewards_[1]->SetTrainData(train, false, updateBoth);

    ShowChoice(train.cid);

    const std::string level = engine::Format("lvl {0}", train.level + 1);
    levelTMP->SetText(level);
    levelReachedTMP->SetText(level);
    reached_->SetActive(service.Reached(train.cid));
    progress_ = service.GetRewardProgress(train.cid);
    ShowProgress(progress_);
    if (train.cid != service.GetCurrentMaxLevel() || service.Reached(train.cid)) return;
    m_ToolTip->SetActive(true);
    m_ToolTipText->SetText(
        engine::Format("{0} / {1}", service.GetLevelCurrentExp(train.cid), service.GetNeedExp(train.cid)));
}

void TrainStop::ShowChoice(int cid) {
    const TrainService& service = Braxel::TrainService();
    choice_->SetActive(service.Reached(cid) && !service.IsClaimed(cid));
}

void TrainStop::ShowProgress(float progress) {
    m_Progress->GetObject().SetActive(progress > 0);
    m_Progress->SetAnchors({0, 0}, {1, progress});
    done_->SetActive(progress >= 1);
}

void TrainStop::Celebrate(float delay) {
    for (const auto& reward : rewards_) reward->Celebrate(delay);
}

}  // namespace braxel
