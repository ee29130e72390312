#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Authenticated encryption (AES-256-GCM) with a key for this installation. The key is created on first use,
// in a file that only the user can read. Throws if the key can't be read or stored.
class Cipher {
public:
    explicit Cipher(const std::filesystem::path& keyFile);

    // `purpose` is authenticated with the text (as AAD), so that the text can't be decrypted for another
    // purpose. The result is Base64.
    std::string Encrypt(std::string_view text, std::string_view purpose) const;
    std::optional<std::string> Decrypt(std::string_view encrypted, std::string_view purpose) const;

private:
    std::string key_;
};

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);
std::string RandomBytes(std::size_t count);

}  // namespace engine
