#include "framework/config/deployment.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>

#include "engine/data/files.h"
#include "engine/data/json.h"

namespace braxel {
namespace {

std::optional<Deployment> loaded;

}  // namespace

const Deployment& Deployment::Get() {
    if (!loaded) Load(engine::Folders::Get().data / "Config/deployment.json");
    return *loaded;
}

void Deployment::Load(const std::filesystem::path& file, const std::string& profile) {
    const engine::Json content = engine::ReadJson(file);
    Deployment deployment;
    try {
        deployment.profile_ = profile.empty() ? content.at("profile").get<std::string>() : profile;
        const engine::Json& profiles = content.at("profiles");
        if (!profiles.contains(deployment.profile_)) {
            throw std::runtime_error(fmt::format("there is no profile \"{}\"", deployment.profile_));
        }
        for (const auto& [name, meaning] : content.at("settings").items()) {
            deployment.settings_[name] = engine::ScalarText(profiles.at(deployment.profile_).at(name));
        }
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
    }
    loaded = std::move(deployment);
}

const std::string& Deployment::Setting(const std::string& name) const {
    const auto found = settings_.find(name);
    if (found == settings_.end()) {
        throw std::out_of_range(fmt::format("the deployment has no setting \"{}\"", name));
    }
    return found->second;
}

}  // namespace braxel
