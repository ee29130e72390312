#pragma once

#include "economy/screens/train/train_reward_ctrl.h"

namespace braxel {

// One level of the train: its label, two rewards, and the track from the level below.
class TrainStop : public engine::Component {
public:
    void Set(const LevelEXP& train);
    float Progress() const { return progress_; }  // from the previous stop, between 0 and 1
    void ShowProgress(float progress);            // for animations
    void Celebrate(float delay);                  // when the rewards have become available

private:
    void ShowChoice(int cid);

    engine::Refs<TrainRewardCtrl> rewards_ = BindAll("rewards");  // left, right
    engine::Ref<engine::Rect> m_Progress = Bind("m_Progress");
    engine::Ref<engine::Object> done_ = Bind("Done");
    engine::Ref<engine::Label> levelTMP = Bind("levelTMP");
    engine::Ref<engine::Label> levelReachedTMP = Bind("levelReachedTMP");
    engine::Ref<engine::Object> reached_ = Bind("Reached");
    engine::Ref<engine::Object> choice_ = Bind("Choice");       // visible while one of the two can be claimed
    engine::Ref<engine::Object> m_ToolTip = Bind("m_ToolTip");  // visible on the next stop
    engine::Ref<engine::Label> m_ToolTipText = Bind("m_ToolTipText");
    float progress_ = 0;
};

}  // namespace braxel
