#include "server/storage/database.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

#include "engine/testing/temp_folder.h"

namespace {
thread_local bool isWriter = false;
std::atomic<int> syncsByWriter = 0, otherSyncs = 0;
}  // namespace

// Replaces the function of the C library, so that tests see which thread waits for the disk.
extern "C" int fdatasync(int file) {
    ++(isWriter ? syncsByWriter : otherSyncs);
    return fsync(file);
}

namespace server {
namespace {

TEST(Database, TheLogStartsAgainWithoutWaitingForTheDisk) {
    const engine::TempFolder folder;
    const std::string file = (folder / "world.db").string();
    Database database(file);
    database.Do("CREATE TABLE texts (text)");
    isWriter = true;
    database.Do("INSERT INTO texts VALUES (zeroblob(5000000))");
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    const auto logSize = [&] { return std::filesystem::file_size(file + "-wal"); };
    std::uintmax_t before = 0;
    do {
        before = logSize();
        database.Do("INSERT INTO texts VALUES ('')");
        std::this_thread::sleep_for(std::chrono::milliseconds(300));  // enough to copy the log
    } while (logSize() >= before && std::chrono::steady_clock::now() < end);
    isWriter = false;
    EXPECT_LT(logSize(), before);
    EXPECT_EQ(syncsByWriter, 0);
    EXPECT_GT(otherSyncs, 0);
}

}  // namespace
}  // namespace server
