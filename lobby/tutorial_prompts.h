#pragma once

#include <set>
#include <string>

#include "lobby/tabs/lobby_panel_toggle.h"
#include "lobby/tabs/tab_stage.h"

namespace braxel {

// The next of the lobby's tutorials for new players.
struct TutorialPrompt {
    enum class Kind {
        Nothing,
        Tutorial,
        EnterName,
        Train,  // these two begin on the Play page; on other pages they are only announced
        Quests,
        TrainLater,
        QuestsLater,
        Market,
        Rating,
    };

    Kind kind = Kind::Nothing;
    std::string tutorial{};
    int progress = 0;  // of the tutorials after this one; 0 for no change
    int firstStep = 0;
    bool isAnnouncement = false;  // comes again, once, if the program ends while it is shown
};

struct PromptState {
    Onboarding onboarding;
    bool hasName = false;
    bool isOnPlayTab = false;
    bool trainPlayed = false, marketPlayed = false, questsPlayed = false, ratingShown = false;
    std::set<PageType> visited{};  // tabs that need no announcement any more
    std::string interrupted{};     // the announcement that was shown when the program ended
};

// Throws for a beginner who hasn't chosen a path.
TutorialPrompt ChoosePrompt(const PromptState& state);

}  // namespace braxel
