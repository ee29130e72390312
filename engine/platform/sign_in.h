#pragma once

#include <functional>
#include <string>

namespace engine {

// Signing in with an account of an outside provider.
class SignIn {
public:
    enum class Provider { Google, Apple };
    enum class Outcome { Success, Cancelled, Failed };

    struct Result {
        Outcome outcome = Outcome::Cancelled;
        std::string token;  // proves the account to the game server; never shown, logged or stored
        std::string userId;
        std::string name;  // may be empty, as may the address
        std::string email;
        std::string error;
    };
    using Done = std::function<void(const Result&)>;

    virtual ~SignIn() = default;
    virtual bool IsSupported(Provider) const { return false; }
    // Silent sign-in shows nothing and succeeds only for an account that signed in before.
    virtual void Ask(Provider, bool /*interactive*/, Done done) { done({}); }
    // A new token for the account that is signed in, even if the old one still holds.
    virtual void RefreshToken(Provider, Done done) { done({}); }
    virtual void SignOut(Provider) {}
};

}  // namespace engine
