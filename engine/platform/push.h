#pragma once

#include <string>

namespace engine {

// Notices that the game's server sends through an outside service.
class Push {
public:
    virtual ~Push() = default;
    virtual void Start(const std::string& applicationId) { (void)applicationId; }
    virtual std::string PlayerId() const { return {}; }  // empty where there is no service
    virtual int Permission() const { return 0; }         // 0 to 4; allowed above 1
    virtual void AskPermission() {}
    virtual void OpenSettings() {}
};

// Stands in for the service: the id comes from the deployment's configuration and is always permitted.
class ConfiguredPush : public Push {
public:
    explicit ConfiguredPush(std::string playerId) : playerId_(std::move(playerId)) {}
    std::string PlayerId() const override { return playerId_; }
    int Permission() const override { return playerId_.empty() ? 0 : 2; }

private:
    std::string playerId_;
};

}  // namespace engine
