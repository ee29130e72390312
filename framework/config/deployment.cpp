#include "framework/config/deployment.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>

#include "engine/data/files.h"
#include "engine/data/json.h"

namespace braxel {
namespace {

std::optional<Deployment> loaded;

std::string Resolve(std::string value, const std::string& server) {
    constexpr std::string_view kServer = "{server}";
    if (!value.starts_with(kServer)) return value;
    if (server.empty()) throw std::runtime_error("this profile needs a server's address");
    return value.replace(0, kServer.size(), server);
}

}  // namespace

const Deployment& Deployment::Get() {
    if (!loaded) Load(engine::Folders::Get().data / "Config/deployment.json");
    return *loaded;
}

void Deployment::Load(const std::filesystem::path& file, const std::string& profile,
                      const std::string& server) {
    const engine::Json content = engine::ReadJson(file);
    Deployment deployment;
    try {
        deployment.profile_ = profile.empty() ? content.at("profile").get<std::string>() : profile;
        const engine::Json& profiles = content.at("profiles");
        if (!profiles.contains(deployment.profile_)) {
            throw std::runtime_error(fmt::format("there is no profile \"{}\"", deployment.profile_));
        }
        const engine::Json& settings = content.at("settings");
        for (const auto& [name, value] : profiles.at(deployment.profile_).items()) {
            if (!settings.contains(name)) {
                throw std::runtime_error(fmt::format("there is no setting \"{}\"", name));
            }
        }
        engine::Json values = profiles.at("local");
        values.update(profiles.at(deployment.profile_));
        for (const auto& [name, meaning] : settings.items()) {
            deployment.settings_[name] = Resolve(engine::ScalarText(values.at(name)), server);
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
