#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace engine {

// An empty folder for a single test, since tests run in parallel. It is deleted with this object.
class TempFolder {
public:
    TempFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "test_XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::filesystem::filesystem_error("no folder for a test", name, {});
        path_ = name;
    }
    ~TempFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    operator const std::filesystem::path&() const { return path_; }
    std::filesystem::path operator/(const std::filesystem::path& name) const { return path_ / name; }

private:
    std::filesystem::path path_;
};

}  // namespace engine
