#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "engine/app/app.h"
#include "engine/data/files.h"
#include "engine/platform/platform.h"
#include "engine/testing/driver.h"
#include "engine/testing/temp_folder.h"
#include "framework/braxel.h"
#include "framework/local_player.h"
#include "framework/reminders/game_notifications_manager.h"
#include "framework/reminders/local_notification_service.h"

namespace braxel {
namespace {

using namespace std::chrono_literals;

// Keeps what is scheduled in a map sorted by id, so the tests can list the expected keys in
// ascending order.
class RecordedNotifications : public engine::LocalNotifications {
public:
    void RegisterChannel(const Channel&) override {}
    // The id is read without a check, so the caller has to supply one. Scheduling an id again
    // replaces its record.
    int Schedule(const Record& record, std::optional<int> id) override {
        scheduled[*id] = record;
        return *id;
    }
    void CancelScheduled(int id) override { scheduled.erase(id); }
    void CancelShown(int id) override { dismissed.push_back(id); }
    void CancelAllScheduled() override { scheduled.clear(); }
    void CancelAllShown() override {}
    Status GetStatus(int) const override { return Status::Unknown; }
    Permission GetPermission() const override { return Permission::Allowed; }
    void AskPermission() override {}
    std::optional<Record> OpenedBy() const override { return {}; }

    std::map<int, Record> scheduled;
    std::vector<int> dismissed;
};

class Reminders : public testing::Test {
protected:
    const engine::TempFolder root;

    Reminders() {
        engine::Folders::Get().persistentData = root;
        auto recorded = std::make_unique<RecordedNotifications>();
        machine = recorded.get();
        // The platform now owns the recorder, and machine only points to it. This must happen
        // before Start builds the manager that uses it.
        former = std::exchange(engine::Platform::Get().notifications, std::move(recorded));
        Start();
    }
    ~Reminders() override {
        // Some tests end while paused, so the app is resumed before the former notifications
        // return. Putting those back destroys the recorder.
        engine::App::Get().Resume();
        engine::Platform::Get().notifications = std::move(former);
    }

    static void Start() { engine::Driver::Build("<object name='Boot'><GameNotificationsManager/></object>"); }
    static void Restart() {
        engine::Driver::Find("/Boot").Destroy();
        // The app is resumed before the new object is built, so the new manager begins in the
        // foreground.
        engine::App::Get().Resume();
        Start();
    }

    engine::Driver driver;
    RecordedNotifications* machine;
    std::unique_ptr<engine::LocalNotifications> former;
    LocalNotificationService& service = Braxel::LocalNotificationService();
};

TEST_F(Reminders, AreScheduledOnlyInTheBackground) {
    service.StartTurnGameRemainNotification(77, 3600, "<b>Ann</b>");
    // The low 32 bits of this number are 77 as well, so the reminder about Bob replaces the one
    // about Ann.
    service.StartTurnGameRemainNotification((5LL << 32) + 77, 7200, "Bob");
    service.StartTurnGameRemainNotification(78, 1, "Cid");
    service.StarQuestReadySchedul();
    EXPECT_THAT(machine->scheduled, testing::IsEmpty());

    engine::App::Get().Pause();
    // The reminder due in one second is not handed over.
    ASSERT_THAT(machine->scheduled, testing::ElementsAre(testing::Key(2), testing::Key(77)));
    EXPECT_EQ(machine->scheduled[77].text, "Last chance to make your move against Bob 🔥");
    EXPECT_EQ(machine->scheduled[77].fireTime, driver.clock.wall + 2h);
    // Badge numbers follow the time of firing: 77 fires after 2 hours, while 2 is still waiting
    // after 3.
    EXPECT_EQ(machine->scheduled[77].badgeNumber, 1);
    EXPECT_EQ(machine->scheduled[2].badgeNumber, 2);

    // Three hours pass the time of reminder 77, so the next pause schedules only 2.
    driver.clock.Advance(3 * 3600);
    engine::App::Get().Resume();
    EXPECT_THAT(machine->scheduled, testing::IsEmpty());
    engine::App::Get().Pause();
    EXPECT_THAT(machine->scheduled, testing::ElementsAre(testing::Key(2)));
}

TEST_F(Reminders, SurviveARestart) {
    service.StartPiggyBankReadySchedul();
    service.StartTurnGameRemainNotification(-5, 60, "Ann");
    engine::App::Get().Pause();
    // A copy is needed, because the restart empties the recorder.
    const auto before = machine->scheduled;
    driver.clock.Advance(120);
    Restart();
    EXPECT_THAT(machine->scheduled, testing::IsEmpty());
    engine::App::Get().Pause();
    ASSERT_THAT(machine->scheduled, testing::ElementsAre(testing::Key(1)));
    EXPECT_EQ(machine->scheduled[1].text, before.at(1).text);
    // The time is kept as a fixed moment and does not begin again with the restart.
    EXPECT_EQ(machine->scheduled[1].fireTime, before.at(1).fireTime);
}

TEST_F(Reminders, ADamagedFileIsIgnored) {
    const auto file = engine::Folders::Get().persistentData / "notifications.bin";
    service.StartPiggyBankReadySchedul();
    engine::App::Get().Pause();
    const std::string whole = engine::ReadFile(file);
    // Every shorter beginning of the file, the empty one included, must be refused with an
    // exception.
    for (std::size_t length = 0; length < whole.size(); ++length) {
        EXPECT_THROW(ReadReminders(whole.substr(0, length)), std::runtime_error) << length;
    }
    std::string huge = whole;
    // Read with the lowest byte first, these bytes are 2147483647, far more than the file holds.
    huge.replace(10, 4, "\xff\xff\xff\x7f");  // the length of the title
    engine::ReplaceFile(file, huge);
    Restart();
    EXPECT_THAT(GameNotificationsManager::Instance->PendingNotifications(), testing::IsEmpty());
    EXPECT_TRUE(driver.Logged("is damaged"));
}

TEST_F(Reminders, FriendsAreRecommendedToPlayersWithFew) {
    LocalPlayer::Get().friendCount = 7;
    service.NewFriendRecommendations();
    EXPECT_EQ(GameNotificationsManager::Instance->PendingNotifications().size(), 1u);
    LocalPlayer::Get().friendCount = 8;
    // Asking again with 8 friends also withdraws the reminder that is already pending.
    service.NewFriendRecommendations();
    EXPECT_EQ(GameNotificationsManager::Instance->PendingNotifications().size(), 0u);

    service.StartPiggyBankReadySchedul();
    // This dismisses the notification already shown, with the id 1, but leaves the pending one
    // alone.
    service.TryToCancelPiggyNotification();
    EXPECT_EQ(GameNotificationsManager::Instance->PendingNotifications().size(), 1u);
    EXPECT_THAT(machine->dismissed, testing::ElementsAre(1));
}

TEST_F(Reminders, OfRewardsComeOnlyToThoseWhoWantThem) {
    // Counts pending reminders, since nothing is handed to the machine while the app is in the
    // foreground.
    const auto count = [] { return GameNotificationsManager::Instance->PendingNotifications().size(); };
    LocalPlayer::Get().friendCount = 0;
    service.RemindToComeBack(true);
    EXPECT_EQ(count(), 4u);
    // The second call brings the count from 4 down to 2, so it also withdraws reminders left by
    // the first.
    service.RemindToComeBack(false);
    EXPECT_EQ(count(), 2u);
}

}  // namespace
}  // namespace braxel
