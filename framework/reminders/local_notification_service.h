#pragma once

#include <chrono>
#include <cstdint>
#include <string>

namespace braxel {

// The reminders that bring players back to the game. Each one replaces a waiting one of its kind. Does
// nothing without a GameNotificationsManager.
class LocalNotificationService {
public:
    void Init();

    void StartTurnGameRemainNotification(std::int64_t gameID, int remainTime,
                                         const std::string& opponentName);
    void CancelTurnGameRemainNotification(std::int64_t gameID);

    // Schedules the four reminders for a player who leaves. The last two are only for players who want
    // reminders of rewards.
    void RemindToComeBack(bool ofRewards);
    void NewFriendRecommendations();  // only for players with few friends
    void StarBuddyBotNudgeSchedul();
    void StartPiggyBankReadySchedul();
    void StarQuestReadySchedul();

    // These remove a shown reminder from the tray, but leave a waiting one alone.
    void TryToCancelQuestNotification();
    void TryToCancelPiggyNotification();

private:
    void Remind(int id, std::chrono::seconds delay, std::string title, std::string body, bool autoCancel);
};

}  // namespace braxel
