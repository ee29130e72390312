#pragma once

#include <array>
#include <vector>

#include "engine/audio/sound_file.h"

namespace engine {

// Plays a long sound on a source of the sound library, reading it two seconds ahead of what is heard.
class SoundStream {
public:
    SoundStream(const std::filesystem::path& file, unsigned source);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    // In each frame. False once the end was heard.
    bool Continue(bool loops);

private:
    bool Fill(unsigned buffer, bool loops);

    SoundFile file_;
    unsigned source_;
    std::array<unsigned, 4> buffers_{};
    std::vector<unsigned> heard_;  // to be filled anew
};

}  // namespace engine
