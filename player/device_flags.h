#pragma once

#include <string>

namespace braxel {

enum class TutorialPathType;

// Something that happens once on a device: `if (!service.TrainTutorialPlayed)
// service.TrainTutorialPlayed.Set();`
class OnceFlag {
public:
    constexpr explicit OnceFlag(const char* key) : key_(key) {}
    operator bool() const;
    void Set() const;

private:
    const char* key_;
};

// How far the tutorials have come on this device, whoever signs in on it.
class DeviceFlags {
public:
    int GetTutorialProgress() const;
    // Never goes back, unless forced to.
    void SetTutorialProgress(int progress, bool force = false);
    // Forgets everything that this device has stored, saved logins included.
    void ResetTutorialProgress();

    TutorialPathType GetTutorialPath() const;
    void SetTutorialPath(TutorialPathType path);

    // The lobby's tabs: 2 academy, 3 collection, 4 market, 5 squad.
    int GetTabButtonsProgress() const;  // the last one that was seen to unlock, 1 at first
    void SetTabButtonsProgress(int progress);
    bool TabButtonVisited(int tab) const;
    void SetTabButtonVisited(int tab);

    float GetTrainLastPosition() const;
    void SetTrainLastPosition(float position);

    // The player brought an existing profile to this device.
    bool IsSyncedAccount() const;
    void SetSyncedAccount();
    // The first live match is still to come.
    bool IsFirstMatch() const;
    void SetFirstMatchCompleted();

    static constexpr OnceFlag RatingPromptShowed{"RatingPromptShowed"};
    static constexpr OnceFlag AcademyTutorialPlayed{"AcademyTutorialPlayed"};
    static constexpr OnceFlag HintsTutorialPlayed{"HintsTutorialPlayed"};
    static constexpr OnceFlag CollectionsTutorialPlayed{"CollectionsTutorialPlayed"};
    static constexpr OnceFlag QuestsAndFriendsTutorialPlayed{"QuestsUnlockedTutorialPlayed"};
    static constexpr OnceFlag TrainTutorialPlayed{"TrainTutorialPlayed"};
    static constexpr OnceFlag MarketUnlockedTutorialPlayed{"MarketUnlockedTutorialPlayed"};
    static constexpr OnceFlag QuestsTutorialPlayed{"QuestsTutorialPlayed"};
    static constexpr OnceFlag FriendsTutorialPlayed{"FriendsTutorialPlayed"};
    static constexpr OnceFlag BuddyBotTutorialPlayed{"BuddyBotTutorialPlayed"};
    static constexpr OnceFlag MarketTutorialPlayed{"MarketTutorialPlayed"};
    static constexpr OnceFlag SquadsTutorialPlayed{"SquadsTutorialPlayed"};
};

}  // namespace braxel
