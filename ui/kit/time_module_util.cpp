#include "ui/kit/time_module_util.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

#include "framework/config/confige_mgr.h"
#include "framework/time_mgr.h"

namespace braxel {
namespace {

const LiveTimeChance& TimeConfig(int id) {
    return ConfigeMgr::Instance().m_LiveTimeChanceConfig.At(id);
}

}  // namespace

TimeParts::TimeParts(std::int64_t time) {
    time = std::max<std::int64_t>(time, 0);
    days = time / 86400;
    hours = static_cast<int>(time / 3600 % 24);
    minutes = static_cast<int>(time / 60 % 60);
    seconds = static_cast<int>(time % 60);
}

std::pair<int, int> TimeParts::Largest() const {
    if (days > 0) return {static_cast<int>(std::min<std::int64_t>(days, 99)), hours};
    return hours > 0 ? std::pair(hours, minutes) : std::pair(minutes, seconds);
}

std::string TimeModuleUtil::SecondsToShortHMS(std::int64_t time) {
    constexpr int kHurry = 16;
    const TimeParts parts(time);
    if (parts.days > 0) return fmt::format("{}d {:02}h", parts.days, parts.hours);
    if (parts.hours > 0) return fmt::format("{}h {:02}m", parts.hours, parts.minutes);
    if (parts.minutes > 0) return fmt::format("{}m {:02}s", parts.minutes, parts.seconds);
    if (parts.seconds < kHurry) return fmt::format("<color=red>{:02}s</color>", parts.seconds);
    return fmt::format("{}s", parts.seconds);
}

std::string TimeModuleUtil::SecondsToSimpleTime(std::int64_t time) {
    const TimeParts parts(time);
    if (parts.days > 0) return fmt::format("{}d", parts.days);
    if (parts.hours > 0) return fmt::format("{}h", parts.hours);
    if (parts.minutes > 0) return fmt::format("{}m", parts.minutes);
    return fmt::format("{}s", parts.seconds);
}

bool TimeModuleUtil::IsOnline(std::int64_t time) {
    return time == 0 || TimeMgr::Instance().TimeStamp() - time < 60;
}

std::string TimeModuleUtil::SetTimeStampToAgo(std::int64_t time) {
    if (IsOnline(time)) return "Online";
    const TimeParts parts(TimeMgr::Instance().TimeStamp() - time);
    if (parts.days >= 365) return fmt::format("{}y ago", parts.days / 365);
    if (parts.days > 0) return fmt::format("{}d ago", parts.days);
    if (parts.hours > 0) return fmt::format("{}h ago", parts.hours);
    return fmt::format("{}m ago", parts.minutes);
}

std::string TimeModuleUtil::GetstrTimeHourMinute(std::int64_t time) {
    const TimeParts parts(time);
    return fmt::format("{:02}:{:02}", parts.hours, parts.minutes);
}

std::string TimeModuleUtil::GetModeTime(int timeConfigId) {
    const TimeParts parts(TimeConfig(timeConfigId).time);
    std::string text;
    if (parts.days > 0) text += fmt::format("{}days", parts.days);
    if (parts.hours > 0) text += fmt::format("{}hour", parts.hours);
    if (parts.minutes > 0) text += fmt::format("{}min", parts.minutes);
    if (parts.seconds > 0) text += fmt::format("{}secs", parts.seconds);
    return text;
}

std::string TimeModuleUtil::GetModeString(int timeConfigId) {
    const std::string& mode = TimeConfig(timeConfigId).mode;
    if (mode == "FriendLive") return "Live";
    return mode == "FriendTurn" ? "Turn" : "";
}

bool TimeModuleUtil::IsTurnMode(int timeConfigId) {
    const auto* clock = ConfigeMgr::Instance().m_LiveTimeChanceConfig.Find(timeConfigId);
    return clock && clock->mode == "FriendTurn";
}

void TimeModuleUtil::ShowDJSWithCD(std::int64_t finalTime, engine::Ref<engine::Label> text0,
                                   engine::Ref<engine::Label> text1, engine::Ref<engine::Label> text2,
                                   engine::Ref<engine::Label> text3) {
    if (!text0) return;
    const int left = std::max(0, TimeMgr::Instance().GetOffestSeconds(finalTime));
    text0->SetText(std::to_string(left / 36000));
    text1->SetText(std::to_string(left / 3600 % 10));
    text2->SetText(std::to_string(left % 3600 / 600));
    text3->SetText(std::to_string(left % 3600 / 60 % 10));
}

}  // namespace braxel
