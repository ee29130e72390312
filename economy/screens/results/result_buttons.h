#pragma once

#include "chess/records/game_entity.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"

namespace braxel {

// The buttons of a result. They lead to the rewards or, if there are no rewards, to the lobby and the next
// game.
class ResultButtons : public engine::Component {
public:
    void Show(const GamePtr& game);

private:
    void OnReward();
    void OnPlayAgainBtn();

    engine::Ref<engine::Object> m_RewardButtonsHolder = Bind("m_RewardButtonsHolder");
    engine::Ref<engine::Object> m_RewardButtonHolder = Bind("m_RewardButtonHolder");  // without a Home button
    engine::Ref<engine::Object> m_NoRewardButtonsHolder = Bind("m_NoRewardButtonsHolder");
    engine::Refs<engine::Button> rewardButtons_ = BindAll("rewardButtons");
    engine::Refs<engine::Button> homeButtons_ = BindAll("homeButtons");
    engine::Ref<engine::Button> m_PlayAgainBtn = Bind("m_PlayAgainBtn");
    GamePtr game_;
};

}  // namespace braxel
