#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/data/json.h"
#include "engine/data/resources.h"
#include "framework/local_player.h"

namespace braxel {

// A tutorial script from the folder "Tutorial":
//
//     {"tutorialId": "Quests", "tutorialSteps": [{"actionType": "OpenQuests", "handIndicationType": "UI",
//     …}]}
//
// The fields in the file have the same names as these members. Missing ones have the default values below.
struct TutorialSO {
    // A mascot's dialogue.
    struct PinkieAnimation {
        enum class BubblePosition { Left, Right, Top };  // Left and Right are the mascot's side

        bool firstInChain = false;  // plays a sound when it appears
        float delay = 0;
        std::string pinkiePrefab;
        bool positionRelativeToTop = false;
        engine::Vec2 pinkieNormalizedPosition{0.5f, 0};  // in fractions of the canvas
        float rotation = 0;
        std::string pinkieDialogue;
        BubblePosition bubblePosition = BubblePosition::Left;
        engine::Vec2 bubbleOffset{0, 0};
        float bubbleDelay = 0.2f;
    };

    struct TutorialStep {
        // The effect of the tap that completes the step. The screen with the control performs it.
        enum class ActionType {
            None,
            PuzzleGoNext,
            PuzzleRetry,
            GameRewardsCollect,
            SelectRapidMode,
            SelectBlitzMode,
            SelectPuzzleMode,
            UseHint,
            OpenCollection,
            OpenFirstCollectionSet,
            SelectSecondPieceSet,
            UnlockSecondPieceSet,
            UseSecondPieceSet,
            OpenQuests,
            ClaimFirstQuest,
            OpenFirstPackage,
            GameRewardsHome,
            OpenMarket,
            OpenRankingList,
            OpenProfile,
            OpenTrain,
            OpenSquads,
            OpenSquadsTab,
            OpenFriends,
            InviteFriends,
            OpenBotDifficultySettings,
            CloseRankingList,
            OpenLesson,
            OpenMainLobby,
            CloseCollectionSet,
            CollectPackageRewards,
            LessonGoNext
        };
        enum class HandIndicationType { None, Game, UI };  // whether the hand points at the board or the UI
        enum class HandGameAnimationType { Tap, Drag, TapCell };

        std::string shortDescription;
        std::string firebaseStepNumber;  // a number for the usage events
        int checkpointStepNumber = 0;    // the progress saved after the step; 0 for none
        float timeToWaitBeforeInitialization = 0;
        bool allowInputWhileWaiting = false;
        bool dontBlockAnything = false;
        std::vector<PinkieAnimation> pinkieAnimations;
        ActionType actionType = ActionType::None;
        bool useCustomCompletionTrigger = false;  // taps don't complete the step

        // The control that the step is about, below a panel ("LobbyPanel/BottomBar/m_PlayBtn") or in the
        // scene ("/Canvas/…"). The hand and the highlight follow it.
        std::string target;

        float darkAmount = 0.6f;  // the opacity around the highlight
        float highlightNormalizedBorderOffset = 0.023f;
        float pixelsPerUnitMultiplier = 8;

        HandIndicationType handIndicationType = HandIndicationType::None;
        HandGameAnimationType handGameAnimationType = HandGameAnimationType::Tap;
        int handPieceId = 0;
        int handTargetSquareId = 0;
        float handAppearanceDelay = 0;
        int maximumLoopCount = 0;  // the step then completes itself; 0 for no limit
        bool showHandFromTop = false;
        engine::Vec2 idleOffset{0, 238};
        bool startingPositionRelativeToTarget = false;
        float animationAppearingDuration = 0.2f;
        float animationIdleDuration = 0.2f;
        float animationMovingDuration = 0.3f;
        float animationPressingDuration = 0.6f;
        float animationGoingBackDuration = 0.5f;
        float animationRestingDuration = 1;
    };

    TutorialSO() = default;
    explicit TutorialSO(const engine::Json& json);  // throws an error that names an unknown field

    std::string tutorialId;
    TutorialPathType pathSpecific = TutorialPathType::None;  // the onboarding path in its usage events
    std::vector<TutorialStep> tutorialSteps;
    std::string tutorialIdOnFinish;  // the tutorial that follows
    int startingStepOnFinish = 0;

    // Names and numbers of usage events.
    std::string firebaseStepLevel, firebaseStepLevelOnFinish, firebaseStepNumberOnFinish;
};

}  // namespace braxel

template <>
struct engine::AssetReader<braxel::TutorialSO> {
    static std::vector<std::string> Extensions() { return {".json"}; }
    static std::shared_ptr<const braxel::TutorialSO> Read(const std::string& path,
                                                          const std::filesystem::path& file);
};
