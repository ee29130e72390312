#include "server/storage/log_file.h"

#include <sqlite3.h>

#include <mutex>

namespace server {

namespace {

// SQLite overwrites the old log, and first waits until the new header is on the disk. If the power failed
// before that, it could take what remains of the old log for the latest changes. An emptied log has no
// remains, since file systems with a journal restore either all of it or nothing.

constexpr sqlite3_int64 kLogHeaderSize = 32;

// The system's functions for a log, and those that replace them. Set when the first log is opened.
sqlite3_io_methods original, fast;

int Write(sqlite3_file* log, const void* bytes, int size, sqlite3_int64 offset) {
    if (offset == 0) {
        if (const int result = original.xTruncate(log, 0); result != SQLITE_OK) return result;
    }
    return original.xWrite(log, bytes, size, offset);
}

int Sync(sqlite3_file* log, int flags) {
    sqlite3_int64 size = 0;
    const bool isNew = original.xFileSize(log, &size) == SQLITE_OK && size <= kLogHeaderSize;
    return isNew ? SQLITE_OK : original.xSync(log, flags);
}

int Open(sqlite3_vfs*, const char* path, sqlite3_file* file, int flags, int* openedFlags) {
    sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
    const int result = system->xOpen(system, path, file, flags, openedFlags);
    if (result != SQLITE_OK || !(flags & SQLITE_OPEN_WAL)) return result;
    static std::once_flag once;
    std::call_once(once, [file] {
        original = fast = *file->pMethods;
        fast.xWrite = Write;
        fast.xSync = Sync;
    });
    file->pMethods = &fast;
    return result;
}

}  // namespace

const char* FileSystemWithFastLogs() {
    static sqlite3_vfs files;
    static std::once_flag once;
    std::call_once(once, [] {
        files = *sqlite3_vfs_find(nullptr);
        files.zName = "fast logs";
        files.xOpen = Open;
        sqlite3_vfs_register(&files, 0);
    });
    return files.zName;
}

}  // namespace server
