#include "player/device_flags.h"

#include "engine/core/log.h"
#include "engine/data/preferences.h"
#include "framework/local_player.h"

namespace braxel {
namespace {

constexpr auto kProgress = "TutorialProgress";
constexpr auto kPath = "TutorialPath";
constexpr auto kTabs = "TabButtonsProgress";
constexpr auto kAnnouncement = "ShownAnnouncement";
constexpr auto kTrain = "TrainLastPosition";
constexpr auto kSynced = "IsSyncedAccount";
constexpr auto kFirstMatch = "IsFirstMatch";

int Get(std::string_view key, int fallback = 0) {
    return static_cast<int>(engine::Preferences::Get().GetInt(key, fallback));
}
void Set(std::string_view key, int value) {
    engine::Preferences::Get().SetInt(key, value);
}
std::string VisitedKey(int tab) {
    return fmt::format("TabButtonVisited{}", tab);
}

}  // namespace

int DeviceFlags::GetTutorialProgress() const {
    return Get(kProgress);
}
void DeviceFlags::SetTutorialProgress(int progress, bool force) {
    const int current = GetTutorialProgress();
    if (!force && progress < current) {
        engine::log::Debug(
            "#TutorialProgress# trying to set progress to a smaller value current: {} target: {}", current,
            progress);
        return;
    }
    if (!force) engine::log::Debug("#TutorialProgress# setting progress {}", progress);
    Set(kProgress, progress);
}
void DeviceFlags::ResetTutorialProgress() {
    engine::log::Debug("#TutorialProgress# resetting progress");
    engine::Preferences::Get().DeleteAll();
}

TutorialPathType DeviceFlags::GetTutorialPath() const {
    return static_cast<TutorialPathType>(Get(kPath));
}
void DeviceFlags::SetTutorialPath(TutorialPathType path) {
    engine::log::Debug("#TutorialProgress# setting path {}", static_cast<int>(path));
    Set(kPath, static_cast<int>(path));
    LocalPlayer::Get().tutorialPath = path;
}

int DeviceFlags::GetTabButtonsProgress() const {
    return Get(kTabs, 1);
}
void DeviceFlags::SetTabButtonsProgress(int progress) {
    if (progress < GetTabButtonsProgress()) return;
    engine::log::Debug("#TabButtonsProgress# setting progress {}", progress);
    Set(kTabs, progress);
}
bool DeviceFlags::TabButtonVisited(int tab) const {
    return Get(VisitedKey(tab)) == 1;
}
void DeviceFlags::SetTabButtonVisited(int tab) {
    Set(VisitedKey(tab), 1);
}

std::string DeviceFlags::GetShownAnnouncement() const {
    return engine::Preferences::Get().GetText(kAnnouncement);
}
void DeviceFlags::SetShownAnnouncement(const std::string& tutorial) {
    if (tutorial != GetShownAnnouncement()) engine::Preferences::Get().SetText(kAnnouncement, tutorial);
}

float DeviceFlags::GetTrainLastPosition() const {
    return static_cast<float>(engine::Preferences::Get().GetFloat(kTrain));
}
void DeviceFlags::SetTrainLastPosition(float position) {
    engine::log::Debug("#TrainPanel# setting train last position {}", position);
    engine::Preferences::Get().SetFloat(kTrain, position);
}

bool DeviceFlags::IsSyncedAccount() const {
    return Get(kSynced) == 1;
}
void DeviceFlags::SetSyncedAccount() {
    Set(kSynced, 1);
}
bool DeviceFlags::IsFirstMatch() const {
    return Get(kFirstMatch, 1) == 1;
}
void DeviceFlags::SetFirstMatchCompleted() {
    Set(kFirstMatch, 0);
}

OnceFlag::operator bool() const {
    return Get(key_) == 1;
}
void OnceFlag::Set() const {
    if (name_) engine::log::Debug("#TutorialProgress# setting {} played", name_);
    braxel::Set(key_, 1);
}

}  // namespace braxel
