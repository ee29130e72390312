#include "engine/data/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

#include "engine/data/files.h"

namespace engine {
namespace {

constexpr std::size_t kKeySize = 32;
constexpr std::size_t kNonceSize = 12;
constexpr std::size_t kTagSize = 16;

using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
int Length(std::string_view text) {
    return static_cast<int>(text.size());
}

}  // namespace

Cipher::Cipher(const std::filesystem::path& keyFile) {
    std::exception_ptr failure;
    for (const auto& file : {keyFile, CopyOf(keyFile)}) {
        try {
            if (std::filesystem::exists(file)) key_ = ReadFile(file);
            if (key_.size() == kKeySize) return;
        } catch (const std::exception&) {
            failure = std::current_exception();
        }
    }
    // Doesn't create a new key: this one may become readable again, and a new one would lose all that was
    // encrypted with it.
    if (failure) std::rethrow_exception(failure);
    key_ = RandomBytes(kKeySize);
    KeepPrivateFile(keyFile, key_);
}

std::string Cipher::Encrypt(std::string_view text, std::string_view purpose) const {
    const std::string nonce = RandomBytes(kNonceSize);
    std::string body(text.size(), '\0'), tag(kTagSize, '\0');
    const CipherContext context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int count = 0;
    const bool done =
        EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key_), Bytes(nonce)) == 1 &&
        EVP_EncryptUpdate(context.get(), nullptr, &count, Bytes(purpose), Length(purpose)) == 1 &&
        EVP_EncryptUpdate(context.get(), Bytes(body), &count, Bytes(text), Length(text)) == 1 &&
        EVP_EncryptFinal_ex(context.get(), nullptr, &count) == 1 &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data()) == 1;
    if (!done) throw std::runtime_error("encryption failed");
    return ToBase64(nonce + tag + body);
}

std::optional<std::string> Cipher::Decrypt(std::string_view encrypted, std::string_view purpose) const {
    const auto bytes = FromBase64(encrypted);
    if (!bytes || bytes->size() < kNonceSize + kTagSize) return std::nullopt;
    const std::string nonce = bytes->substr(0, kNonceSize);
    std::string tag = bytes->substr(kNonceSize, kTagSize);
    const std::string body = bytes->substr(kNonceSize + kTagSize);
    std::string text(body.size(), '\0');
    const CipherContext context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int count = 0;
    unsigned char rest[EVP_MAX_BLOCK_LENGTH];
    const bool done =
        EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key_), Bytes(nonce)) == 1 &&
        EVP_DecryptUpdate(context.get(), nullptr, &count, Bytes(purpose), Length(purpose)) == 1 &&
        EVP_DecryptUpdate(context.get(), Bytes(text), &count, Bytes(body), Length(body)) == 1 &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()) == 1 &&
        EVP_DecryptFinal_ex(context.get(), rest, &count) == 1;
    if (!done) return std::nullopt;
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(static_cast<std::size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), Length(bytes))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    std::string bytes(text.size() / 4 * 3 + 1, '\0');
    const int count = EVP_DecodeBlock(Bytes(bytes), Bytes(text), Length(text));
    if (count < 0) return std::nullopt;
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    bytes.resize(static_cast<std::size_t>(count) - padding);
    return bytes;
}

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(Bytes(bytes), static_cast<int>(count)) != 1)
        throw std::runtime_error("no random bytes are available");
    return bytes;
}

}  // namespace engine
