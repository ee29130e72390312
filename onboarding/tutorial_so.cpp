#include "onboarding/tutorial_so.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace braxel {
namespace {

using engine::Json;
using Pinkie = TutorialSO::PinkieAnimation;
using Step = TutorialSO::TutorialStep;

// The names of an enumeration's values, in their order.
template <class E>
constexpr std::initializer_list<const char*> kNames;
template <>
constexpr std::initializer_list<const char*> kNames<TutorialPathType> = {"None", "Pvp", "Puzzles", "Learn"};
template <>
constexpr std::initializer_list<const char*> kNames<Pinkie::BubblePosition> = {"Left", "Right", "Top"};
template <>
constexpr std::initializer_list<const char*> kNames<Step::HandIndicationType> = {"None", "Game", "UI"};
template <>
constexpr std::initializer_list<const char*> kNames<Step::HandGameAnimationType> = {"Tap", "Drag", "TapCell"};
template <>
constexpr std::initializer_list<const char*> kNames<Step::ActionType> = {
    "None",
    "PuzzleGoNext",
    "PuzzleRetry",
    "GameRewardsCollect",
    "SelectRapidMode",
    "SelectBlitzMode",
    "SelectPuzzleMode",
    "UseHint",
    "OpenCollection",
    "OpenFirstCollectionSet",
    "SelectSecondPieceSet",
    "UnlockSecondPieceSet",
    "UseSecondPieceSet",
    "OpenQuests",
    "ClaimFirstQuest",
    "OpenFirstPackage",
    "GameRewardsHome",
    "OpenMarket",
    "OpenRankingList",
    "OpenProfile",
    "OpenTrain",
    "OpenSquads",
    "OpenSquadsTab",
    "OpenFriends",
    "InviteFriends",
    "OpenBotDifficultySettings",
    "CloseRankingList",
    "OpenLesson",
    "OpenMainLobby",
    "CloseCollectionSet",
    "CollectPackageRewards",
    "LessonGoNext",
};

// Reads the members of an object and reports unknown ones, so that misspelt fields fail at loading.
class Reader {
public:
    explicit Reader(const Json& json) : json_(json) {}

    template <class T>
    void operator()(const char* name, T& field) {
        known_.emplace_back(name);
        if (const auto found = json_.find(name); found != json_.end()) Read(*found, field);
    }
    void End() const {
        for (const auto& [name, value] : json_.items()) {
            if (std::ranges::find(known_, name) == known_.end()) {
                throw std::invalid_argument(fmt::format("there is no \"{}\" in a tutorial", name));
            }
        }
    }

private:
    template <class T>
    static void Read(const Json& json, T& field) {
        if constexpr (std::is_enum_v<T>) {
            const auto& names = kNames<T>;
            const auto found = std::ranges::find(names, json.get<std::string>());
            if (found == names.end()) {
                throw std::invalid_argument(fmt::format("{} is not a valid value", json.dump()));
            }
            field = static_cast<T>(found - names.begin());
        } else {
            field = json.get<T>();
        }
    }
    static void Read(const Json& json, engine::Vec2& field) { field = {json.at(0), json.at(1)}; }
    static void Read(const Json& json, Pinkie& pinkie);
    static void Read(const Json& json, Step& step);
    template <class T>
    static void Read(const Json& json, std::vector<T>& fields) {
        for (const Json& item : json) Read(item, fields.emplace_back());
    }

    const Json& json_;
    std::vector<std::string> known_;
};

void Reader::Read(const Json& json, Pinkie& pinkie) {
    Reader read(json);
    read("firstInChain", pinkie.firstInChain);
    read("delay", pinkie.delay);
    read("pinkiePrefab", pinkie.pinkiePrefab);
    read("positionRelativeToTop", pinkie.positionRelativeToTop);
    read("pinkieNormalizedPosition", pinkie.pinkieNormalizedPosition);
    read("rotation", pinkie.rotation);
    read("pinkieDialogue", pinkie.pinkieDialogue);
    read("bubblePosition", pinkie.bubblePosition);
    read("bubbleOffset", pinkie.bubbleOffset);
    read("bubbleDelay", pinkie.bubbleDelay);
    read.End();
}

void Reader::Read(const Json& json, Step& step) {
    Reader read(json);
    read("shortDescription", step.shortDescription);
    read("firebaseStepNumber", step.firebaseStepNumber);
    read("checkpointStepNumber", step.checkpointStepNumber);
    read("timeToWaitBeforeInitialization", step.timeToWaitBeforeInitialization);
    read("allowInputWhileWaiting", step.allowInputWhileWaiting);
    read("dontBlockAnything", step.dontBlockAnything);
    read("pinkieAnimations", step.pinkieAnimations);
    read("actionType", step.actionType);
    read("useCustomCompletionTrigger", step.useCustomCompletionTrigger);
    read("target", step.target);
    read("darkAmount", step.darkAmount);
    read("highlightNormalizedBorderOffset", step.highlightNormalizedBorderOffset);
    read("pixelsPerUnitMultiplier", step.pixelsPerUnitMultiplier);
    read("handIndicationType", step.handIndicationType);
    read("handGameAnimationType", step.handGameAnimationType);
    read("handPieceId", step.handPieceId);
    read("handTargetSquareId", step.handTargetSquareId);
    read("handAppearanceDelay", step.handAppearanceDelay);
    read("maximumLoopCount", step.maximumLoopCount);
    read("showHandFromTop", step.showHandFromTop);
    read("idleOffset", step.idleOffset);
    read("startingPositionRelativeToTarget", step.startingPositionRelativeToTarget);
    read("animationAppearingDuration", step.animationAppearingDuration);
    read("animationIdleDuration", step.animationIdleDuration);
    read("animationMovingDuration", step.animationMovingDuration);
    read("animationPressingDuration", step.animationPressingDuration);
    read("animationGoingBackDuration", step.animationGoingBackDuration);
    read("animationRestingDuration", step.animationRestingDuration);
    read.End();
}

}  // namespace

TutorialSO::TutorialSO(const Json& json) {
    Reader read(json);
    read("tutorialId", tutorialId);
    read("pathSpecific", pathSpecific);
    read("tutorialSteps", tutorialSteps);
    read("tutorialIdOnFinish", tutorialIdOnFinish);
    read("startingStepOnFinish", startingStepOnFinish);
    read("firebaseStepLevel", firebaseStepLevel);
    read("firebaseStepLevelOnFinish", firebaseStepLevelOnFinish);
    read("firebaseStepNumberOnFinish", firebaseStepNumberOnFinish);
    read.End();
}

}  // namespace braxel

std::shared_ptr<const braxel::TutorialSO> engine::AssetReader<braxel::TutorialSO>::Read(
    const std::string&, const std::filesystem::path& file) {
    return std::make_shared<braxel::TutorialSO>(ReadJson(file));
}
