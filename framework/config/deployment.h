#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace braxel {

// Addresses, ids and tokens that differ from one installation of the server to another.
// "Config/deployment.json" holds them in profiles and says what each is for.
class Deployment {
public:
    // The profile that the file chooses, unless one was loaded before.
    static const Deployment& Get();
    static void Load(const std::filesystem::path& file, const std::string& profile = {});

    const std::string& Setting(const std::string& name) const;  // throws for an unknown name

private:
    std::string profile_;
    std::map<std::string, std::string> settings_;
};

}  // namespace braxel
