#pragma once

#include "lobby/lobby_panel.h"
#include "lobby/tutorial_prompts.h"
#include "onboarding/tutorial_manager.h"
#include "ui/kit/locked_area_ctrl.h"

namespace braxel {

// Guides a new player through the lobby: chooses the next tutorial, hides what is still locked, and performs
// the actions that tutorials need from the lobby.
class LobbyTutorials : public engine::Component {
public:
    void Refresh();
    void EvaluateTutorialToPlay();
    void EvaluateLockedAreas();
    void PlayLockAnimation();  // for a locked area
    void OnTabOpened(PageType page);

    // Unlocks the skins that belong to the collection's tutorial.
    static void UnlockFirstSkins();

    void OnStart() override;

private:
    engine::Routine Evaluate();
    void LayOutTabs();
    void Play(const TutorialPrompt& prompt);
    void AskForName();
    engine::Routine ShowRatingPrompt();
    void OnTutorialActionTriggered(TutorialManager::ActionType action);
    void OnTutorialStarted(const TutorialSO& tutorial);
    void OnTutorialStepStarted(const std::string& tutorialId, int stepId,
                               const TutorialManager::TutorialStep& step);

    engine::Ref<LobbyPanel> lobby_ = Bind(".");
    engine::Ref<engine::Object> questsHolderGO = Bind("questsHolderGO");
    engine::Ref<engine::Object> friendsHolderGO = Bind("friendsHolderGO");
    engine::Ref<LockedAreaCtrl> questsLockedAreaCtrl = Bind("questsLockedAreaCtrl");
    engine::Ref<engine::Rect> middleHead_ = Bind("middleHead");
    // These were announced while the player was on another tab. The Play tab sparkles until they are played.
    // Static, since each lesson ends in a new lobby, where they shouldn't be announced again to the same
    // player.
    static inline bool questsTutorialUnlockedNotPlayed = false;
    static inline bool trainTutorialUnlockedNotPlayed = false;
    static inline std::int64_t announcedTo_ = 0;
};

}  // namespace braxel
