#include "engine/audio/sound_clip.h"

#include <AL/al.h>
#include <fmt/format.h>
#include <sndfile.h>

#include <stdexcept>

#include "engine/audio/audio_device.h"

namespace engine {

SoundClip::SoundClip(std::string name, std::future<std::vector<short>> samples, int channels, int rate)
    : name_(std::move(name)), samples_(std::move(samples)), channels_(channels), rate_(rate) {}

SoundClip::~SoundClip() {
    if (buffer_ != 0) alDeleteBuffers(1, &buffer_);
}

unsigned SoundClip::Buffer() const {
    if (buffer_ != 0) return buffer_;
    AudioDevice::Get();
    const std::vector<short> samples = samples_.get();
    alGenBuffers(1, &buffer_);
    alBufferData(buffer_, channels_ == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(short)), rate_);
    return buffer_;
}

std::shared_ptr<const SoundClip> AssetReader<SoundClip>::Read(const std::string&,
                                                              const std::filesystem::path& file) {
    SF_INFO info{};
    std::unique_ptr<SNDFILE, decltype(&sf_close)> sound(sf_open(file.c_str(), SFM_READ, &info), sf_close);
    if (!sound) throw std::runtime_error(sf_strerror(nullptr));
    if (info.channels < 1 || info.channels > 2) {
        throw std::runtime_error(fmt::format("{} channels instead of one or two", info.channels));
    }
    auto read = [sound = std::move(sound), info] {
        std::vector<short> samples(static_cast<std::size_t>(info.frames * info.channels));
        const sf_count_t frames = sf_readf_short(sound.get(), samples.data(), info.frames);
        samples.resize(static_cast<std::size_t>(frames * info.channels));
        return samples;
    };
    return std::make_shared<SoundClip>(file.stem().string(), std::async(std::launch::async, std::move(read)),
                                       info.channels, info.samplerate);
}

}  // namespace engine
