#include "engine/audio/sound_clip.h"

#include <AL/al.h>
#include <fmt/format.h>
#include <sndfile.h>

#include <stdexcept>

#include "engine/audio/audio_device.h"

namespace engine {

SoundClip::SoundClip(std::string name, const std::vector<short>& samples, int channels, int rate)
    : name_(std::move(name)), seconds_(static_cast<double>(samples.size()) / channels / rate) {
    AudioDevice::Get();
    alGenBuffers(1, &buffer_);
    alBufferData(buffer_, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(short)), rate);
}

SoundClip::~SoundClip() {
    alDeleteBuffers(1, &buffer_);
}

std::shared_ptr<const SoundClip> AssetReader<SoundClip>::Read(const std::string&,
                                                              const std::filesystem::path& file) {
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> sound(sf_open(file.c_str(), SFM_READ, &info),
                                                              sf_close);
    if (!sound) throw std::runtime_error(sf_strerror(nullptr));
    if (info.channels < 1 || info.channels > 2) {
        throw std::runtime_error(fmt::format("{} channels instead of one or two", info.channels));
    }
    std::vector<short> samples(static_cast<std::size_t>(info.frames * info.channels));
    const sf_count_t read = sf_readf_short(sound.get(), samples.data(), info.frames);
    samples.resize(static_cast<std::size_t>(read * info.channels));
    return std::make_shared<SoundClip>(file.stem().string(), samples, info.channels, info.samplerate);
}

}  // namespace engine
