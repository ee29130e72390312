#include "framework/reminders/local_notification_service.h"

#include <fmt/format.h>

#include "framework/braxel.h"
#include "framework/local_player.h"
#include "framework/reminders/game_notifications_manager.h"

namespace braxel {
namespace {

using namespace std::chrono_literals;

constexpr int kPiggyBank = 1;
constexpr int kStarQuest = 2;
constexpr int kBuddyBot = 3;
constexpr int kFriendRecommendations = 4;
constexpr int kMaxFriendsToRecommend = 7;

// Two games may share an id; the later reminder then replaces the earlier one.
int IdOfGame(std::int64_t gameID) {
    return static_cast<std::int32_t>(gameID);
}

GameNotificationsManager* Manager() {
    const auto& manager = GameNotificationsManager::Instance;
    return manager && manager->Initialized() ? manager.Get() : nullptr;
}

}  // namespace

LocalNotificationService& Braxel::LocalNotificationService() {
    static braxel::LocalNotificationService service;
    return service;
}

void LocalNotificationService::Init() {
    GameNotificationsManager::Instance->Initialize(
        {.id = "channel_id", .name = "channel_id", .description = "channel_id", .importance = 4});
}

void LocalNotificationService::Remind(int id, std::chrono::seconds delay, std::string title, std::string body,
                                      bool autoCancel) {
    auto* manager = Manager();
    if (!manager) return;
    manager->CancelNotification(id);
    manager->ScheduleNotification(id, {.title = std::move(title),
                                       .text = std::move(body),
                                       .largeIcon = "ic_onesignal_large_icon_default",
                                       .fireTime = engine::Clock::Get().Now() + delay,
                                       .autoCancel = autoCancel});
}

void LocalNotificationService::StartTurnGameRemainNotification(std::int64_t gameID, int remainTime,
                                                               const std::string& opponentName) {
    if (remainTime == 0) return CancelTurnGameRemainNotification(gameID);
    Remind(IdOfGame(gameID), std::chrono::seconds(remainTime), "Time is almost up!",
           fmt::format("Last chance to make your move against {} 🔥", opponentName), true);
}

void LocalNotificationService::CancelTurnGameRemainNotification(std::int64_t gameID) {
    if (auto* manager = Manager()) manager->CancelNotification(IdOfGame(gameID));
}

void LocalNotificationService::RemindToComeBack(bool ofRewards) {
    NewFriendRecommendations();
    StarBuddyBotNudgeSchedul();
    if (ofRewards) {
        StartPiggyBankReadySchedul();
        StarQuestReadySchedul();
    } else if (auto* manager = Manager()) {
        for (const int id : {kPiggyBank, kStarQuest}) manager->CancelNotification(id);
    }
}

void LocalNotificationService::NewFriendRecommendations() {
    if (LocalPlayer::Get().friendCount > kMaxFriendsToRecommend) {
        if (auto* manager = Manager()) manager->CancelNotification(kFriendRecommendations);
        return;
    }
    Remind(kFriendRecommendations, 48h, "New Friends!", "You received new Friend Recommendations! ❤️",
           true);
}

void LocalNotificationService::StartPiggyBankReadySchedul() {
    Remind(kPiggyBank, 24h, "Smash Smash", "Piggy & Coin Cat is ready to be claimed! 🔨", false);
}

void LocalNotificationService::StarQuestReadySchedul() {
    Remind(kStarQuest, 8h, "New Star Quest!", "Woah, you’ve got a new Star Quest! ✨", false);
}

void LocalNotificationService::StarBuddyBotNudgeSchedul() {
    Remind(kBuddyBot, 36h, "Raziv Ivu",
           fmt::format("Good morning {}, I’m afraid it’s your turn. 🤖", LocalPlayer::Get().nickName),
           true);
}

void LocalNotificationService::TryToCancelQuestNotification() {
    if (auto* manager = Manager()) manager->DismissNotification(kStarQuest);
}

void LocalNotificationService::TryToCancelPiggyNotification() {
    if (auto* manager = Manager()) manager->DismissNotification(kPiggyBank);
}

}  // namespace braxel
