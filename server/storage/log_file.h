#pragma once

namespace server {

// Returns the name of a file system for SQLite in which a write-ahead log starts again from the beginning
// without waiting for the disk. Each restart would otherwise stop the game, for seconds if the disk is busy.
const char* FileSystemWithFastLogs();

}  // namespace server
