#pragma once

#include <functional>

#include "protocol/map.pb.h"

namespace braxel {

// The card with what a lesson or a practice run has given, "GameRewardPanel" or "GameRewardPanelTutorial".
// The reward is booked already.
class ILessonReward {
public:
    // Where its buttons lead once the card has gone. They leave the lesson.
    struct Ways {
        std::function<void()> toLessons, toNextLesson, toMap;
    };

    virtual ~ILessonReward() = default;
    // A new star is looked at on the map.
    virtual void SetData(const protodata::S2C_417_complete_lesson& reward, bool unlockedLessonStar,
                         Ways ways) = 0;
    virtual void SetData(const protodata::S2C_421_complete_skill_star& reward, Ways ways) = 0;
};

}  // namespace braxel
