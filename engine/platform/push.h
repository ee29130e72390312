#pragma once

#include <string>

namespace engine {

// Push notifications, which the game server sends through an external service.
class Push {
public:
    virtual ~Push() = default;
    virtual void Start(const std::string& applicationId) { (void)applicationId; }
    virtual std::string PlayerId() const { return {}; }  // empty if there is no service
    virtual int Permission() const { return 0; }         // 0 not asked, 1 denied, above 1 allowed
    virtual void AskPermission() {}
    virtual void OpenSettings() {}
};

// Replaces the service: the id comes from the deployment's configuration, and a card asks for the permission.
class ConfiguredPush : public Push {
public:
    explicit ConfiguredPush(std::string playerId) : playerId_(std::move(playerId)) {}
    std::string PlayerId() const override { return playerId_; }
    int Permission() const override;
    void OpenSettings() override;

private:
    std::string playerId_;
};

}  // namespace engine
