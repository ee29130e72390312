#include "engine/audio/sound_clip.h"

#include <AL/al.h>

#include "engine/audio/audio_device.h"
#include "engine/audio/sound_file.h"

namespace engine {

SoundClip::SoundClip(std::filesystem::path file) : file_(std::move(file)), name_(file_.stem().string()) {
    constexpr double kMaxEffectSeconds = 20;
    SoundFile sound(file_);
    if (sound.Seconds() > kMaxEffectSeconds) return;
    AudioDevice::Get();
    alGenBuffers(1, &buffer_);
    sound.Read(sound.Seconds(), buffer_);
}

SoundClip::~SoundClip() {
    if (buffer_ != 0) alDeleteBuffers(1, &buffer_);
}

}  // namespace engine
