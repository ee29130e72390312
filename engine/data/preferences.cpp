#include "engine/data/preferences.h"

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
    if (!std::filesystem::exists(file_)) return;
    try {
        Json stored = ReadJson(file_);
        if (!stored.is_object()) throw std::runtime_error("the file holds no keys");
        values_ = std::move(stored);
    } catch (const std::exception& error) {
        log::Error("preferences are set aside: {}", error.what());
        std::error_code ignored;
        std::filesystem::rename(file_, file_.string() + ".damaged", ignored);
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
    const auto found = values_.find(key);
    if (found == values_.end()) return;
    values_.erase(found);
    Save();
}

void Preferences::DeleteAll() {
    values_ = Json::object();
    Save();
}

std::optional<std::string> Preferences::GetSecret(std::string_view key) const {
    const std::string enciphered = GetText(key);
    if (enciphered.empty()) return std::nullopt;
    return Cipher(keyFile_).Decipher(enciphered, key);
}

void Preferences::SetSecret(std::string_view key, std::string_view value) {
    SetText(key, Cipher(keyFile_).Encipher(value, key));
}

void Preferences::Set(std::string_view key, Json value) {
    Json& stored = values_[std::string(key)];
    if (stored == value && stored.type() == value.type()) return;
    stored = std::move(value);
    Save();
}

void Preferences::Save() const {
    try {
        ReplacePrivateFile(file_, values_.dump(1, '\t', false, Json::error_handler_t::replace));
    } catch (const std::exception& error) {
        log::Error("preferences are not saved: {}", error.what());
    }
}

}  // namespace engine
