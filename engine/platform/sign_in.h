#pragma once

#include <functional>
#include <string>

namespace engine {

// Signs in with an account of an external provider.
class SignIn {
public:
    enum class Provider { Google, Apple };
    enum class Outcome { Success, Cancelled, Failed };

    struct Result {
        Outcome outcome = Outcome::Cancelled;
        std::string token;  // proves the account to the game server; never shown, logged or stored
        std::string userId;
        std::string name;  // may be empty, like the address
        std::string email;
        std::string error;
    };
    using Done = std::function<void(const Result&)>;

    virtual ~SignIn() = default;
    virtual bool IsSupported(Provider) const { return false; }
    // Silent sign-in shows nothing, and only succeeds for an account that has signed in before.
    virtual void Ask(Provider, bool /*interactive*/, Done done) { done({}); }
    // Requests a new token for the signed-in account, even if the old one is still valid.
    virtual void RefreshToken(Provider, Done done) { done({}); }
    virtual void SignOut(Provider) {}
};

}  // namespace engine
