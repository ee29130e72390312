#pragma once

#include <functional>

#include "protocol/map.pb.h"

namespace braxel {

// The card with the rewards of a lesson or a practice, "GameRewardPanel" or "GameRewardPanelTutorial". The
// rewards are already credited.
class ILessonReward {
public:
    // The actions of its buttons, which leave the lesson. They run after the card has closed.
    struct Ways {
        std::function<void()> toLessons, toNextLesson, toMap;  // `toNextLesson` is empty after the last one
    };

    virtual ~ILessonReward() = default;
    // After a new star, a Map button replaces Next, since the map shows the star.
    virtual void SetData(const protodata::S2C_417_complete_lesson& reward, bool unlockedLessonStar,
                         Ways ways) = 0;
    virtual void SetData(const protodata::S2C_421_complete_skill_star& reward, Ways ways) = 0;
};

}  // namespace braxel
