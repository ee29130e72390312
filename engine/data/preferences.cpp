#include "engine/data/preferences.h"

#include <utility>

#include "engine/core/log.h"
#include "engine/data/cipher.h"
#include "engine/data/files.h"

namespace engine {

Preferences& Preferences::Get() {
    static Preferences preferences(Folders::Get().persistentData);
    return preferences;
}

Preferences::Preferences(std::filesystem::path folder)
    : file_(folder / "preferences.json"), keyFile_(folder / "installation.key") {
    for (const auto& file : {file_, CopyOf(file_)}) {
        std::error_code ignored;
        if (!std::filesystem::exists(file, ignored)) continue;
        try {
            Json stored = ReadJson(file);
            if (!stored.is_object()) throw std::runtime_error(file.string() + " isn't a JSON object");
            values_ = std::move(stored);
            areLost_ = false;
            return;
        } catch (const std::exception& error) {
            areLost_ = true;
            log::Error("damaged preferences are renamed: {}", error.what());
            std::filesystem::rename(file, file.string() + ".damaged", ignored);
        }
    }
}

std::int64_t Preferences::GetInt(std::string_view key, std::int64_t fallback) const {
    const auto found = values_.find(key);
    return found != values_.end() && found->is_number_integer() ? found->get<std::int64_t>() : fallback;
}

double Preferences::GetFloat(std::string_view key, double fallback) const {
    const auto found = values_.find(key);
    return found != values_.end() && found->is_number() ? found->get<double>() : fallback;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) const {
    const auto found = values_.find(key);
    return found != values_.end() && found->is_string() ? found->get<std::string>() : std::string(fallback);
}

void Preferences::Delete(std::string_view key) {
    unstoredSecrets_.erase(std::string(key));
    const auto found = values_.find(key);
    if (found == values_.end()) return;
    values_.erase(found);
    Save();
}

void Preferences::DeleteAll() {
    unstoredSecrets_.clear();
    values_ = Json::object();
    Save();
}

std::optional<std::string> Preferences::GetSecret(std::string_view key) const {
    if (const auto found = unstoredSecrets_.find(key); found != unstoredSecrets_.end()) return found->second;
    const std::string encrypted = GetText(key);
    if (encrypted.empty()) return std::nullopt;
    try {
        return Cipher(keyFile_).Decrypt(encrypted, key);
    } catch (const std::exception& error) {
        log::Error("\"{}\" can't be decrypted: {}", key, error.what());
        return std::nullopt;
    }
}

bool Preferences::SetSecret(std::string_view key, std::string_view value) {
    try {
        values_[std::string(key)] = Cipher(keyFile_).Encrypt(value, key);
        KeepPrivateFile(file_, Text());
        unstoredSecrets_.erase(std::string(key));
        return true;
    } catch (const std::exception& error) {
        log::Error("\"{}\" can't be stored: {}", key, error.what());
        unstoredSecrets_.insert_or_assign(std::string(key), value);
        return false;
    }
}

void Preferences::Set(std::string_view key, Json value) {
    Json& stored = values_[std::string(key)];
    if (stored == value && stored.type() == value.type()) return;
    stored = std::move(value);
    Save();
    // Retries values that couldn't be stored, since the disk may have room again.
    for (const auto& [secret, text] : std::exchange(unstoredSecrets_, {})) SetSecret(secret, text);
}

void Preferences::Save() const {
    try {
        ReplacePrivateFile(file_, Text());
    } catch (const std::exception& error) {
        log::Error("the preferences can't be saved: {}", error.what());
    }
}

std::string Preferences::Text() const {
    return values_.dump(1, '\t', false, Json::error_handler_t::replace);
}

}  // namespace engine
