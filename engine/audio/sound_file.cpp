#include "engine/audio/sound_file.h"

#include <AL/al.h>
#include <fmt/format.h>

#include <cmath>
#include <stdexcept>
#include <vector>

namespace engine {

SoundFile::SoundFile(const std::filesystem::path& file)
    : sound_(sf_open(file.c_str(), SFM_READ, &info_), sf_close) {
    if (!sound_) throw std::runtime_error(sf_strerror(nullptr));
    if (info_.channels < 1 || info_.channels > 2) {
        throw std::runtime_error(fmt::format("{} channels instead of one or two", info_.channels));
    }
}

bool SoundFile::Read(double seconds, unsigned buffer) {
    const auto frames = static_cast<sf_count_t>(std::ceil(seconds * info_.samplerate));
    std::vector<short> samples(static_cast<std::size_t>(frames * info_.channels));
    const sf_count_t read = sf_readf_short(sound_.get(), samples.data(), frames);
    if (read <= 0) return false;
    alBufferData(buffer, info_.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(static_cast<std::size_t>(read * info_.channels) * sizeof(short)),
                 info_.samplerate);
    return true;
}

}  // namespace engine
