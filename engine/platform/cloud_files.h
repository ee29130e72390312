#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace engine {

// Storage for uploaded files; on this machine a folder.
class CloudFiles {
public:
    enum class Result { Done, Failed, Cancelled };

    explicit CloudFiles(std::filesystem::path folder) : folder_(std::move(folder)) {}
    virtual ~CloudFiles() = default;
    // `progress` receives the share that was sent, from 0 to 1.
    virtual void Put(const std::string& name, const std::string& bytes, std::function<void(float)> progress,
                     std::function<void(Result, const std::string& error)> done);

private:
    std::filesystem::path folder_;
};

}  // namespace engine
