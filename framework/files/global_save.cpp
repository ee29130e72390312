#include "framework/files/global_save.h"

#include "engine/core/log.h"
#include "engine/data/cipher.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "framework/files/io_utils.h"

namespace braxel {
namespace {

std::filesystem::path FileOf(const char* record) {
    return engine::Folders::Get().persistentData / "SaveData/Global" / record;
}

struct Secret {
    std::string key, iv;
};

// Made for this installation on first use.
Secret LoadSecret() {
    constexpr std::size_t kKey = 32, kIv = 16;
    const auto file = FileOf("key");
    auto text = IOUtils::ReadFileBytes(file);
    if (!text || text->size() != kKey + kIv) {
        text = engine::ToBase64(engine::RandomBytes((kKey + kIv) / 4 * 3));
        engine::ReplacePrivateFile(file, *text);
    }
    return {text->substr(0, kKey), text->substr(kKey)};
}

template <class Record>
void Load(Record& target) {
    Record record;
    const auto file = FileOf(Record::kFile);
    if (const auto saved = IOUtils::ReadFileBytes(file)) {
        try {
            std::string text = *saved;
            if (!text.starts_with("{\"")) {
                const Secret secret = LoadSecret();
                text = IOUtils::DecryptByRijndael(text, secret.key, secret.iv);
                text.resize(text.find_last_not_of('\0') + 1);
            }
            const engine::Json values = engine::ParseJson(text, file.string());
            record.Fields([&](const char* name, auto& field) {
                if (values.contains(name)) values.at(name).get_to(field);
            });
        } catch (const std::exception& error) {
            engine::log::Warning("{} is damaged and counts as none: {}", file.string(), error.what());
            record = {};
        }
    }
    target = std::move(record);
}

template <class Record>
bool Save(Record& record) {
    engine::Json values;
    record.Fields([&](const char* name, const auto& field) { values[name] = field; });
    const Secret secret = LoadSecret();
    return IOUtils::WriteFileText(FileOf(Record::kFile),
                                  IOUtils::EncryptByRijndael(values.dump(), secret.key, secret.iv));
}

}  // namespace

void GlobalSaveDataMgr::LoadAll() {
    Load(common);
    Load(version);
    Load(memoryRecovery);
}

bool GlobalSaveDataMgr::SaveAll() {
    const bool saved[] = {Save(common), Save(version), Save(memoryRecovery)};
    return saved[0] && saved[1] && saved[2];
}

}  // namespace braxel
