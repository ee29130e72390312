#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "protocol/constant.pb.h"

namespace server {

// Returns a positive number from a cryptographically secure generator.
std::int64_t RandomNumber();
std::string RandomText();

// Returns a salted hash of the password, for storing it.
std::string HashPassword(const std::string& password);
bool IsPassword(const std::string& password, const std::string& hash);

// Checks the tokens of made-up external accounts. The key is in a file that the clients' development sign-in
// uses as well. Without a key no external account is accepted.
class OutsideAccounts {
public:
    struct Account {
        std::string id, email;
    };

    explicit OutsideAccounts(const std::filesystem::path& file = {});

    // Returns nothing if the token isn't genuine, or belongs to another provider.
    std::optional<Account> Check(protodata::LoginChannel provider, const std::string& token) const;

private:
    std::string key_;
};

}  // namespace server
