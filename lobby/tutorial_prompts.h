#pragma once

#include <string>

#include "lobby/tabs/tab_stage.h"

namespace braxel {

// Which of its first-run tutorials the lobby plays next.
struct TutorialPrompt {
    enum class Kind {
        Nothing,
        Tutorial,
        EnterName,
        Train,  // these two begin on the Play page; elsewhere they are only announced
        Quests,
        TrainLater,
        QuestsLater,
        Market,
        Rating,
    };

    Kind kind = Kind::Nothing;
    std::string tutorial{};
    int progress = 0;  // in the tutorials, once it has been played; 0 leaves it
};

struct PromptState {
    Onboarding onboarding;
    bool hasName = false;
    bool isOnPlayTab = false;
    bool trainPlayed = false, marketPlayed = false, questsPlayed = false, ratingShown = false;
};

// Throws for a beginner who has chosen no way to begin.
TutorialPrompt ChoosePrompt(const PromptState& state);

}  // namespace braxel
