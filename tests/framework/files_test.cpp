/*
 * Runs the file helpers, the cipher, the log, the version save and the loaders against real files
 * in a temporary folder. The fixture points persistentData at that folder, so what the log and the
 * save write can be read back through IOUtils. Work that finishes later moves on when a test steps
 * the driver.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/data/files.h"
#include "engine/testing/driver.h"
#include "engine/testing/temp_folder.h"
#include "framework/files/gif_mgr.h"
#include "framework/files/global_save.h"
#include "framework/files/io_utils.h"
#include "framework/files/log.h"
#include "framework/files/quelvo_android_native_reader.h"
#include "framework/files/version_data.h"

namespace braxel {
namespace {

class Files : public testing::Test {
protected:
    Files() { engine::Folders::Get().persistentData = root; }

    // The body runs before the members are destroyed, so the singletons end while the driver and
    // the folder still exist.
    ~Files() override { VuvuSingletonMgr::EndAll(); }

    engine::Driver driver;
    const engine::TempFolder root;
};

TEST_F(Files, CopyingNeverLosesTheTarget) {
    IOUtils::WriteFileText(root / "a", "new");
    IOUtils::WriteFileText(root / "b", "old");
    // A missing source must leave the target as it was, and copying a file onto itself must not
    // empty it.
    EXPECT_FALSE(IOUtils::CopyFile(root / "missing", root / "b"));
    EXPECT_TRUE(IOUtils::CopyFile(root / "b", root / "b"));
    EXPECT_EQ(IOUtils::ReadFileText(root / "b"), "old");
    EXPECT_TRUE(IOUtils::CopyFile(root / "a", root / "b"));
    EXPECT_EQ(IOUtils::ReadFileText(root / "b"), "new");
    EXPECT_FALSE(IOUtils::CreateDirectory(root / "a"));
}

TEST_F(Files, TreesAreMergedAndCleared) {
    IOUtils::WriteFileText(root / "from/x", "new");
    IOUtils::WriteFileText(root / "from/sub/y", "new");
    IOUtils::WriteFileText(root / "to/x", "old");
    // Merging keeps a file that the target already has, so x stays old and sub/y arrives;
    // CopyAllFile below overwrites x.
    EXPECT_TRUE(IOUtils::MergeDirectoryrecursive(root / "from", root / "to"));
    EXPECT_EQ(IOUtils::ReadFileText(root / "to/x"), "old");
    EXPECT_EQ(IOUtils::ReadFileText(root / "to/sub/y"), "new");
    EXPECT_TRUE(IOUtils::CopyAllFile(root / "from", root / "to"));
    EXPECT_EQ(IOUtils::ReadFileText(root / "to/x"), "new");
    EXPECT_TRUE(IOUtils::ClearDirectory(root / "to", {"x", "y"}));
    EXPECT_EQ(IOUtils::GetFiles(root / "to", true), std::vector{root / "to/x"});
}

TEST_F(Files, TheCipherPadsBlocksWithZeros) {
    const std::string key(32, 'k'), iv(16, 'i');
    // The result is Base64 text: 16 bytes fill one block and give 24 characters, while 17 are
    // padded to 32 bytes and give 44. A full block gets no extra one.
    for (const auto& [length, enciphered] : {std::pair(16, 24), {17, 44}}) {
        EXPECT_EQ(IOUtils::EncryptByRijndael(std::string(length, 'x'), key, iv).size(), enciphered);
    }
    const std::string text = IOUtils::EncryptByRijndael("hello", key, iv);
    // Decrypting leaves the padding in place: 5 letters and 11 zeros fill the 16 bytes.
    EXPECT_EQ(IOUtils::DecryptByRijndael(text, key, iv), "hello" + std::string(11, '\0'));
    EXPECT_THROW(IOUtils::EncryptByRijndael("", key, iv), std::invalid_argument);
    EXPECT_THROW(IOUtils::EncryptByRijndael("x", "short", iv), std::invalid_argument);
    EXPECT_THROW(IOUtils::DecryptByRijndael("AAAA", key, iv), std::invalid_argument);
}

TEST_F(Files, ClosingTheLogWritesEveryLine) {
    engine::log::SetPrintedLevel(engine::log::Level::Warning);
    // This message is missing from the count below: 4 threads with 50 lines each and the final
    // error make 201.
    Log::Info("before the start");
    Log::Awake();
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([] {
            for (int line = 0; line < 50; ++line) Log::Info("line");
        });
    }
    for (auto& thread : threads) thread.join();
    Log::Error("last", "board.cpp", 7);
    // The threads are joined before this, and the text is read after it, because closing is what
    // completes the file.
    Log::Reset();
    const std::string text = IOUtils::ReadFileText(Log::lastLogFilePath());
    EXPECT_EQ(std::ranges::count(text, '\n'), 201);
    EXPECT_THAT(text, testing::EndsWith("[ERROR] last(CallPath: board.cpp CallLine: 7)\n"));
    EXPECT_EQ(Log::currentLogFilePath(), "");
}

TEST_F(Files, TheGlobalSaveCountsTheStartsOfABuild) {
    VersionData::appName = "chess";
    VersionData::SetVersionNumber(VersionNumberType::APP, "1.2");
    // Each pass plays one start of the program. The count grows from 0 to 2 only because each pass
    // writes what the next one loads.
    for (int start = 0; start < 3; ++start) {
        GlobalSaveDataMgr::LoadAll();
        VersionData::ResetByGlobalSave();
        EXPECT_EQ(VersionData::installTimes, start);
        VersionData::WriteVersionsToGlobalSave();
    }
    const auto file = root / "SaveData/Global/Version";
    EXPECT_EQ(IOUtils::ReadFileText(file).find("chess"), std::string::npos);

    // The save is not written as plain text, yet plain JSON is still accepted when it is loaded.
    IOUtils::WriteFileText(file, R"({"nameVersion":"plain"})");
    GlobalSaveDataMgr::LoadAll();
    EXPECT_EQ(GlobalSaveDataMgr::version.nameVersion, "plain");
    IOUtils::WriteFileText(file, "damaged");
    GlobalSaveDataMgr::LoadAll();
    EXPECT_EQ(GlobalSaveDataMgr::version.nameVersion, "");
    EXPECT_TRUE(driver.Logged("is damaged"));
}

TEST_F(Files, TheProgramsOwnFilesAreReadFromTheirFolderOnly) {
    engine::Folders::Get().streamingAssets = root / "own";
    IOUtils::WriteFileText(root / "own/lessons/1", "e4");
    IOUtils::WriteFileText(root / "secret", "key");
    const auto& reader = QuelvoAndroidNativeReader::Instance();
    EXPECT_EQ(reader.GetString("lessons/1"), "e4");
    EXPECT_EQ(reader.GetBytes("lessons/2"), std::nullopt);
    // The first path climbs from own/lessons to root/secret; the second is absolute, and joining
    // it to a folder would simply replace that folder.
    for (const std::string& path : {std::string("lessons/../../secret"), (root / "secret").string()}) {
        EXPECT_FALSE(reader.IsFileExists(path));
        EXPECT_EQ(reader.GetString(path), "");
    }
}

TEST(Versions, Compare) {
    // Parts compare as numbers, so 10 is above 9. When the shared parts are equal, the shorter
    // version is lower, and parts that are not numbers count as equal.
    const struct {
        const char *first, *second;
        int result;
    } cases[] = {
        {"1.2", "1.2.0", -1}, {"1.10", "1.9", 1}, {"1.a", "1.b", 0}, {"2.0", "2.0", 0}, {"", "1", -1}};
    for (const auto& [first, second, result] : cases) {
        EXPECT_EQ(VersionData::CompareVersion(first, second), result) << first << " and " << second;
    }
}

TEST_F(Files, APictureIsFetchedOnceAndAgainAfterAFailure) {
    const std::string file = root / "wave.gif";
    std::vector<std::string> loaded;
    const auto load = [&] {
        GifMgr::Instance().LoadGifBytes(file, [&](const std::string& bytes) { loaded.push_back(bytes); });
    };
    // The file does not exist yet. The failure calls nobody back and must not be remembered, or
    // the later loads would fail too.
    load();
    driver.Step(2);
    EXPECT_TRUE(loaded.empty());
    IOUtils::WriteFileText(file, "GIF");
    load();
    load();
    driver.Step(2);
    IOUtils::DeleteFile(file);
    // The file is gone and no step follows, so the third answer has to come from memory during the
    // call itself.
    load();
    EXPECT_EQ(loaded, (std::vector<std::string>{"GIF", "GIF", "GIF"}));
}

}  // namespace
}  // namespace braxel
