#include "engine/audio/audio_device.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <stdexcept>
#include <vector>

#include "engine/app/app.h"
#include "engine/app/frame_loop.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"

namespace engine {
namespace {

constexpr int kSilentRate = 8000;

}  // namespace

bool AudioDevice::silent = false;

AudioDevice& AudioDevice::Get() {
    static AudioDevice device;
    return device;
}

AudioDevice::AudioDevice() {
    if (!silent) device_ = alcOpenDevice(nullptr);
    if (device_) {
        context_ = alcCreateContext(device_, nullptr);
    } else {
        if (!silent) log::Info("no sound device: playing silently");
        silent = true;
        device_ = alcLoopbackOpenDeviceSOFT(nullptr);
        const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                                 ALC_MONO_SOFT,
                                 ALC_FORMAT_TYPE_SOFT,
                                 ALC_SHORT_SOFT,
                                 ALC_FREQUENCY,
                                 kSilentRate,
                                 0};
        if (device_) context_ = alcCreateContext(device_, format);
    }
    if (!context_ || !alcMakeContextCurrent(context_))
        throw std::runtime_error("the sound mixer can't start");
    if (silent) {  // which stands still by itself while no frames run
        FrameLoop::Get().Attach(FrameStep::Begin, "silent sound", [this] { RenderSilence(); });
        return;
    }
    App::Get().onPause.Add([this] { alcDevicePauseSOFT(device_); });
    App::Get().onResume.Add([this] { alcDeviceResumeSOFT(device_); });
}

AudioDevice::~AudioDevice() {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
    alcCloseDevice(device_);
}

void AudioDevice::RenderSilence() {
    owed_ += Clock::Get().FrameTime() * kSilentRate;
    const int count = static_cast<int>(owed_);
    owed_ -= count;
    static std::vector<short> samples;
    samples.resize(static_cast<std::size_t>(count));
    if (count > 0) alcRenderSamplesSOFT(device_, samples.data(), count);
}

}  // namespace engine
