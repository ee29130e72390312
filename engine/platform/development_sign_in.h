#pragma once

#include <filesystem>
#include <map>
#include <vector>

#include "engine/platform/sign_in.h"

namespace engine {

// Made-up accounts from a file, for testing with a local server that has the same signing key:
//
//     {"key": "…", "accounts": [
//         {"provider": "google", "id": "g-1", "name": "Ada", "email": "ada@example.org"}]}
//
// A token consists of the account as JSON and its HMAC-SHA256, both in Base64 and separated by a dot.
class DevelopmentSignIn : public SignIn {
public:
    explicit DevelopmentSignIn(const std::filesystem::path& accounts);

    bool IsSupported(Provider) const override { return true; }
    void Ask(Provider provider, bool interactive, Done done) override;
    void RefreshToken(Provider provider, Done done) override { Ask(provider, false, std::move(done)); }
    void SignOut(Provider provider) override { signedIn_.erase(provider); }

private:
    struct Account {
        Provider provider;
        std::string id, name, email;
    };
    Result SignedIn(const Account& account);

    std::string key_;
    std::vector<Account> accounts_;
    std::map<Provider, Account> signedIn_;
};

}  // namespace engine
