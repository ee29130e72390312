#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/resources.h"

namespace engine {

// A decoded sound. Its name is the file's, without folder and extension.
class SoundClip {
public:
    SoundClip(std::string name, const std::vector<short>& samples, int channels, int rate);
    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    const std::string& Name() const { return name_; }
    double Seconds() const { return seconds_; }
    unsigned Buffer() const { return buffer_; }

private:
    std::string name_;
    double seconds_;
    unsigned buffer_ = 0;
};

template <>
struct AssetReader<SoundClip> {
    static std::vector<std::string> Extensions() { return {".ogg", ".wav"}; }
    static std::shared_ptr<const SoundClip> Read(const std::string& path, const std::filesystem::path& file);
};

}  // namespace engine
