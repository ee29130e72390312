#include "framework/files/global_save.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/data/cipher.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "framework/files/io_utils.h"

namespace braxel {

static void to_json(engine::Json& json, const DynamicDownloadData& task) {
    json = {{"pathName", task.pathName}, {"resType", task.resType},     {"tag", task.tag},
            {"curSize", task.curSize},   {"totalSize", task.totalSize}, {"errCode", task.errCode}};
}

static void from_json(const engine::Json& json, DynamicDownloadData& task) {
    json.at("pathName").get_to(task.pathName);
    json.at("resType").get_to(task.resType);
    json.at("tag").get_to(task.tag);
    json.at("curSize").get_to(task.curSize);
    json.at("totalSize").get_to(task.totalSize);
    json.at("errCode").get_to(task.errCode);
}

namespace {

std::filesystem::path FileOf(const char* record) {
    return engine::Folders::Get().persistentData / "SaveData/Global" / record;
}

struct Secret {
    std::string key, iv;
};

// Returns the key of this installation, which is created on first use.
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
            engine::log::Warning("{} is damaged and is ignored: {}", file.string(), error.what());
            record = {};
        }
    }
    target = std::move(record);
}

}  // namespace

template <class Record>
bool GlobalSaveDataMgr::Save(Record& record) {
    engine::Json values;
    record.Fields([&](const char* name, const auto& field) { values[name] = field; });
    try {
        const Secret secret = LoadSecret();
        return IOUtils::WriteFileText(FileOf(Record::kFile),
                                      IOUtils::EncryptByRijndael(values.dump(), secret.key, secret.iv));
    } catch (const std::exception& error) {
        engine::log::Warning("can't encrypt {}: {}", FileOf(Record::kFile).string(), error.what());
        return false;
    }
}
template bool GlobalSaveDataMgr::Save(GlobalSaveCommonData&);
template bool GlobalSaveDataMgr::Save(GlobalSaveVersionData&);
template bool GlobalSaveDataMgr::Save(GlobalSaveMemoryRecoveryData&);
template bool GlobalSaveDataMgr::Save(GlobalSaveDynamicDownloadData&);

void GlobalSaveDataMgr::LoadAll() {
    Load(common);
    Load(version);
    Load(memoryRecovery);
    Load(dynamicDownload);
}

bool GlobalSaveDataMgr::SaveAll() {
    const bool saved[] = {Save(common), Save(version), Save(memoryRecovery), Save(dynamicDownload)};
    return std::ranges::count(saved, false) == 0;
}

}  // namespace braxel
