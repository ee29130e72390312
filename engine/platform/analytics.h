#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <utility>

namespace engine {

// Usage events and crash reports. Nothing is recorded unless a file is given. CheckReady always calls back,
// since the login continues in the callback.
class Analytics {
public:
    virtual ~Analytics() = default;

    void WriteTo(std::filesystem::path file) { file_ = std::move(file); }
    void CheckReady(std::function<void(bool ready)> done);
    void SetUser(std::string id) { user_ = std::move(id); }
    // Events are dropped until the ready check has called back.
    void Log(const std::string& event, std::optional<std::pair<std::string, std::int64_t>> number = {});

private:
    virtual void Write(const std::string& line);

    std::filesystem::path file_;
    std::string user_;
    bool ready_ = false;
};

}  // namespace engine
