#pragma once

#include <filesystem>
#include <future>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/resources.h"

namespace engine {

// A sound. Its name is the file's, without folder and extension.
class SoundClip {
public:
    // The samples may still be on their way: music takes longer to read than a frame.
    SoundClip(std::string name, std::future<std::vector<short>> samples, int channels, int rate);
    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    const std::string& Name() const { return name_; }
    unsigned Buffer() const;  // waits for the samples

private:
    std::string name_;
    mutable std::future<std::vector<short>> samples_;
    int channels_, rate_;
    mutable unsigned buffer_ = 0;
};

template <>
struct AssetReader<SoundClip> {
    static std::vector<std::string> Extensions() { return {".ogg", ".wav"}; }
    static std::shared_ptr<const SoundClip> Read(const std::string& path, const std::filesystem::path& file);
};

}  // namespace engine
