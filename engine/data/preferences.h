#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/json.h"

namespace engine {

// A persistent key-value store for small values. It is kept in memory, and written after every change. If the
// file is damaged, it is renamed and reported, and replaced by the backup, which is written with each secret.
class Preferences {
public:
    static Preferences& Get();
    explicit Preferences(std::filesystem::path folder);
    // Whether there were stored values, but neither the file nor its backup could be read.
    bool AreLost() const { return areLost_; }

    bool Has(std::string_view key) const { return values_.contains(key); }
    // These return the fallback if the key is missing or has a value of another type.
    std::int64_t GetInt(std::string_view key, std::int64_t fallback = 0) const;
    double GetFloat(std::string_view key, double fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;
    void SetInt(std::string_view key, std::int64_t value) { Set(key, value); }
    void SetFloat(std::string_view key, double value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    void Delete(std::string_view key);
    void DeleteAll();

    // Secrets are encrypted with a key for this installation. Returns nothing if a value can't be decrypted.
    std::optional<std::string> GetSecret(std::string_view key) const;
    // Returns false if the secret can't be stored. It is then kept in memory, and stored together with a
    // later value.
    bool SetSecret(std::string_view key, std::string_view value);

private:
    void Set(std::string_view key, Json value);
    void Save() const;
    std::string Text() const;

    std::filesystem::path file_;
    std::filesystem::path keyFile_;
    Json values_ = Json::object();
    bool areLost_ = false;
    std::map<std::string, std::string, std::less<>> unstoredSecrets_;
};

}  // namespace engine
