#pragma once

#include <string>

namespace server {

// Keeps other servers away from a database for as long as it lives, and other users of the machine for good:
// it holds what signs players in. Nothing for ":memory:".
class DatabaseFile {
public:
    explicit DatabaseFile(const std::string& path);
    ~DatabaseFile();
    DatabaseFile(const DatabaseFile&) = delete;
    DatabaseFile& operator=(const DatabaseFile&) = delete;

private:
    int file_ = -1;
};

}  // namespace server
