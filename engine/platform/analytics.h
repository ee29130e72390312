#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <utility>

namespace engine {

// Usage events and crash reports. Nothing is recorded unless a file is given, yet the ready check always
// answers, since other services are set up in its answer.
class Analytics {
public:
    virtual ~Analytics() = default;

    void WriteTo(std::filesystem::path file) { file_ = std::move(file); }
    void CheckReady(std::function<void(bool ready)> done);
    void SetUser(std::string id) { user_ = std::move(id); }
    // Dropped before the ready check has answered.
    void Log(const std::string& event, std::optional<std::pair<std::string, std::int64_t>> number = {});

private:
    virtual void Write(const std::string& line);

    std::filesystem::path file_;
    std::string user_;
    bool ready_ = false;
};

}  // namespace engine
