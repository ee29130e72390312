#include "server/secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <cstring>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "server/tables.h"

namespace server {
namespace {

constexpr int kRounds = 50'000;
constexpr std::size_t kSaltSize = 16, kHashSize = 32;

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1)
        throw std::runtime_error("no random numbers");
    return bytes;
}

std::string Hex(const std::string& bytes) {
    std::string text;
    for (const unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string Derive(const std::string& password, const std::string& salt) {
    std::string hash(kHashSize, '\0');
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                      kRounds, EVP_sha256(), static_cast<int>(hash.size()),
                      reinterpret_cast<unsigned char*>(hash.data()));
    return Hex(hash);
}

bool IsSame(const std::string& a, const std::string& b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::optional<std::string> FromBase64(const std::string& text) {
    std::string bytes(text.size() / 4 * 3, '\0');
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (size < 0 || text.size() % 4 != 0) return std::nullopt;
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    bytes.resize(static_cast<std::size_t>(size) - padding);
    return bytes;
}

}  // namespace

std::int64_t RandomNumber() {
    std::int64_t number = 0;
    std::memcpy(&number, RandomBytes(sizeof number).data(), sizeof number);
    return (number & 0x3fff'ffff'ffff'ffff) | 1;
}

std::string RandomText() {
    return Hex(RandomBytes(16));
}

std::string HashPassword(const std::string& password) {
    const std::string salt = Hex(RandomBytes(kSaltSize));
    return salt + Derive(password, salt);
}

bool IsPassword(const std::string& password, const std::string& hash) {
    return hash.size() > 2 * kSaltSize &&
           IsSame(Derive(password, hash.substr(0, 2 * kSaltSize)), hash.substr(2 * kSaltSize));
}

OutsideAccounts::OutsideAccounts(const std::filesystem::path& file) {
    if (file.empty()) return;
    key_ = ReadJson(file).at("key").get<std::string>();
}

std::optional<OutsideAccounts::Account> OutsideAccounts::Check(protodata::LoginChannel provider,
                                                               const std::string& token) const {
    const auto dot = token.find('.');
    if (key_.empty() || dot == std::string::npos) return std::nullopt;
    const auto claim = FromBase64(token.substr(0, dot));
    const auto signature = FromBase64(token.substr(dot + 1));
    if (!claim || !signature) return std::nullopt;

    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    HMAC(EVP_sha256(), key_.data(), static_cast<int>(key_.size()),
         reinterpret_cast<const unsigned char*>(claim->data()), claim->size(), digest, &size);
    if (!IsSame(*signature, std::string(reinterpret_cast<const char*>(digest), size))) return std::nullopt;

    const auto account = nlohmann::json::parse(*claim);
    const std::string expected = provider == protodata::GOOGLE ? "google" : "apple";
    if (account.at("provider") != expected) return std::nullopt;
    return Account{account.at("id"), account.value("email", "")};
}

}  // namespace server
