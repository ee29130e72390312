#include "framework/files/version_data.h"

#include <fmt/format.h>

#include <sstream>

#include "engine/data/parse_number.h"
#include "framework/files/global_save.h"

namespace braxel {
namespace {

std::string numbers[2];

std::string& NumberOf(VersionNumberType type) {
    return numbers[static_cast<int>(type)];
}

template <class T>
void Store(T GlobalSaveVersionData::*field, const T& value) {
    GlobalSaveVersionData& saved = GlobalSaveDataMgr::version;
    if (saved.*field == value) return;
    saved.*field = value;
    GlobalSaveDataMgr::Save(saved);  // logs its own errors
}

std::vector<std::string> Parts(const std::string& version) {
    std::vector<std::string> parts;
    std::istringstream stream(version);
    for (std::string part; std::getline(stream, part, '.');) parts.push_back(part);
    return parts;
}

}  // namespace

const std::string& VersionData::GetVersionNumber(VersionNumberType type) {
    return NumberOf(type);
}

void VersionData::SetVersionNumber(VersionNumberType type, std::string number) {
    NumberOf(type) = std::move(number);
}

std::string VersionData::GetVersionText() {
    return fmt::format("App v{} Res v{}", NumberOf(VersionNumberType::APP), NumberOf(VersionNumberType::Res));
}

int VersionData::GetVersionNumberByIndex(VersionNumberType type, int index) {
    const auto parts = Parts(NumberOf(type));
    if (index < 0 || index >= static_cast<int>(parts.size())) return 0;
    return engine::ParseNumber<int>(parts[static_cast<std::size_t>(index)]).value_or(0);
}

std::string VersionData::GetVersionNumberWithTopN(VersionNumberType type, int topN) {
    const std::string& version = NumberOf(type);
    if (topN < 1 || topN > 4) return {};
    std::size_t dot = version.find('.');
    for (; topN > 1 && dot != version.npos; --topN) dot = version.find('.', dot + 1);
    return dot == version.npos ? "" : version.substr(0, dot);
}

int VersionData::CompareVersion(const std::string& first, const std::string& second) {
    const auto left = Parts(first), right = Parts(second);
    if (left.size() != right.size()) return left.size() < right.size() ? -1 : 1;
    for (std::size_t i = 0; i < left.size(); ++i) {
        const auto a = engine::ParseNumber<int>(left[i]), b = engine::ParseNumber<int>(right[i]);
        if (!a || !b) return 0;
        if (*a != *b) return *a < *b ? -1 : 1;
    }
    return 0;
}

int VersionData::FirstUpdateStatus() {
    return GlobalSaveDataMgr::version.firstUpdateStatus;
}

void VersionData::SaveFirstUpdateStatus(int value) {
    Store(&GlobalSaveVersionData::firstUpdateStatus, value);
}

void VersionData::SaveAppName() {
    Store(&GlobalSaveVersionData::nameVersion, appName);
}

void VersionData::SavePublishType() {
    Store(&GlobalSaveVersionData::publishVersion, static_cast<int>(publishType));
}

void VersionData::SaveVersionNumber(VersionNumberType type) {
    const bool isApp = type == VersionNumberType::APP;
    Store(isApp ? &GlobalSaveVersionData::appVersion : &GlobalSaveVersionData::resVersion, NumberOf(type));
}

void VersionData::SaveInstallTimes() {
    Store(&GlobalSaveVersionData::installVersionCount, installTimes);
}

void VersionData::ResetByGlobalSave() {
    const GlobalSaveVersionData& saved = GlobalSaveDataMgr::version;
    if (saved.appVersion == NumberOf(VersionNumberType::APP) && saved.nameVersion == appName &&
        saved.publishVersion == static_cast<int>(publishType)) {
        installTimes = saved.installVersionCount + 1;
        NumberOf(VersionNumberType::Res) = saved.resVersion;
        return;
    }
    installTimes = 0;
    SaveAppName();
    SavePublishType();
    if (FirstUpdateStatus() == 2) SaveFirstUpdateStatus(0);
}

void VersionData::WriteVersionsToGlobalSave() {
    SaveVersionNumber(VersionNumberType::APP);
    SaveVersionNumber(VersionNumberType::Res);
    SaveInstallTimes();
}

}  // namespace braxel
