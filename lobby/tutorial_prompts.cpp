#include "lobby/tutorial_prompts.h"

#include <stdexcept>

namespace braxel {
namespace {

using Kind = TutorialPrompt::Kind;

// Whose first steps were in the academy has been asked there. A further profile on the same device has not.
constexpr int kNamedInAcademy = 7;

TutorialPrompt Play(std::string tutorial, int progress = 0) {
    return {Kind::Tutorial, std::move(tutorial), progress};
}

TutorialPrompt ForBeginner(const PromptState& state) {
    const auto [areLed, path, level, progress] = state.steps;
    switch (path) {
        case TutorialPathType::Learn:
            if (progress >= kNamedInAcademy && !state.hasName) return {Kind::EnterName};
            if (progress <= 7 && level == 2) return Play("Level_2_Modes_Academy", 8);
            return {};
        case TutorialPathType::Puzzles:
            if (progress >= 1 && !state.hasName) return {Kind::EnterName};
            if (progress == 18) return Play("Level_2_Modes_Puzzle");
            if (progress <= 27 && level == 2) return Play("Level_2_Academy_Puzzle");
            return {};
        case TutorialPathType::Pvp:
            if (progress >= 3 && !state.hasName) return {Kind::EnterName};
            if (progress == 8 || progress == 9) return Play("Level_2_Modes_PVP");
            if (progress <= 19 && level == 2) return Play("Level_2_Academy_PVP");
            return {};
        case TutorialPathType::None:
            break;
    }
    throw std::out_of_range("a beginner without a way to begin");
}

}  // namespace

TutorialPrompt ChoosePrompt(const PromptState& state) {
    const int level = state.steps.level;
    const int progress = state.steps.progress;
    if (level <= 2) return ForBeginner(state);
    if (!state.hasName) return {Kind::EnterName};
    if (level == 3) return progress <= 299 ? Play("Level_3_Collections_Unlocked", 300) : TutorialPrompt();
    if (level >= 5 && !state.trainPlayed) {
        if (state.isOnPlayTab) return {Kind::Train, "Level_5_Train", 500};
        return {Kind::TrainLater, "Friends_Unlocked"};
    }
    if (level >= 5 && !state.marketPlayed) return {Kind::Market, "Level_5_Market_Unlocked", 510};
    if (level >= 6 && progress <= 599) return Play("Level_6_Squads_Unlocked", 600);
    if (!state.questsPlayed) {
        if (state.isOnPlayTab) return {Kind::Quests, "Level_3_Quest"};
        return {Kind::QuestsLater, "Friends_Unlocked"};
    }
    if (level >= 7 && !state.ratingShown) return {Kind::Rating};
    return {};
}

}  // namespace braxel
