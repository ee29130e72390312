#pragma once

#include <sndfile.h>

#include <filesystem>
#include <memory>

namespace engine {

// Decodes a sound file piece by piece. Throws if the file can't be decoded.
class SoundFile {
public:
    explicit SoundFile(const std::filesystem::path& file);

    double Seconds() const { return static_cast<double>(info_.frames) / info_.samplerate; }
    // Decodes the next `seconds` into an OpenAL buffer. Returns false at the end.
    bool Read(double seconds, unsigned buffer);
    void Rewind() { sf_seek(sound_.get(), 0, SEEK_SET); }

private:
    SF_INFO info_{};
    std::unique_ptr<SNDFILE, decltype(&sf_close)> sound_;
};

}  // namespace engine
