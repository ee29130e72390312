#include "engine/audio/audio_device.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <SDL2/SDL.h>

#include <cstdlib>
#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/app/app.h"
#include "engine/app/frame_loop.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"

namespace engine {
namespace {

constexpr int kRate = 44100;
constexpr int kSilentRate = 8000;
constexpr int kChannels = 2;
// 17 ms. Sounds would start later with more, and crackle on a busy machine with fewer.
constexpr Uint16 kSamplesAtOnce = 768;

// Keeps OpenAL, which needs no output here, from connecting to the sound server: it would wait for one that
// hangs. This happens before main, since other threads may read the environment later.
[[maybe_unused]] const int withoutOutput = setenv("ALSOFT_DRIVERS", "null", 1);

}  // namespace

bool AudioDevice::silent = false;

AudioDevice& AudioDevice::Get() {
    // Never destroyed: its thread may still wait for the sound server when the program ends.
    static AudioDevice& device = *new AudioDevice;
    return device;
}

// OpenAL only mixes the sounds, into a loopback device, and SDL plays the result. If OpenAL had an output of
// its own, it would lose all sources and buffers together with that output.
AudioDevice::AudioDevice() : rate_(silent ? kSilentRate : kRate), mixer_(alcLoopbackOpenDeviceSOFT(nullptr)) {
    const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_SHORT_SOFT,
                             ALC_FREQUENCY,
                             rate_,
                             0};
    if (mixer_) context_ = alcCreateContext(mixer_, format);
    if (!context_ || !alcMakeContextCurrent(context_))
        throw std::runtime_error("the sound mixer can't start");
    std::atexit([] { Get().CloseMixer(); });
    FrameLoop::Get().Attach(FrameStep::Begin, "sound output", [this] { OnFrame(); });
    // SDL would go on playing silence to a paused output, which keeps the sound card awake.
    App::Get().onPause.Add([] { Get().WantOutput(false); });
    if (!silent) std::thread([this] { KeepOutput(); }).detach();
}

void AudioDevice::CloseMixer() {
    const std::lock_guard lock(mutex_);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
    alcCloseDevice(std::exchange(mixer_, nullptr));
}

void AudioDevice::OnFrame() {
    WantOutput(!App::Get().IsPaused());  // the frame in which the window is hidden still ends
    // No output asks for samples less often, unless its sound server hangs.
    constexpr std::chrono::milliseconds kPatience(200);
    if (std::chrono::steady_clock::now() - lastPlayed_.load() < kPatience) return;
    owed_ += Clock::Get().FrameTime() * rate_;
    const int count = static_cast<int>(owed_);
    owed_ -= count;
    static std::vector<short> samples;
    samples.resize(static_cast<std::size_t>(count * kChannels));
    if (count > 0) Mix(samples.data(), count);
}

void AudioDevice::Mix(short* samples, int count) {
    const std::lock_guard lock(mutex_);
    if (mixer_) alcRenderSamplesSOFT(mixer_, samples, count);
}

void AudioDevice::WantOutput(bool isWanted) {
    const std::lock_guard lock(mutex_);
    if (std::exchange(isOutputWanted_, isWanted) != isWanted) wantedChanged_.notify_one();
}

// SDL waits for the sound server, which may hang, whenever it opens or closes an output.
void AudioDevice::KeepOutput() {
    constexpr std::chrono::seconds kPause(2);
    const char* driver = nullptr;
    unsigned output = 0;  // 0 is none
    for (bool isWanted = false;;) {
        {
            std::unique_lock lock(mutex_);
            wantedChanged_.wait_for(lock, kPause, [&] { return isOutputWanted_ != isWanted; });
            isWanted = isOutputWanted_;
        }
        const bool isLost = output != 0 && SDL_GetAudioDeviceStatus(output) == SDL_AUDIO_STOPPED;
        if (isLost) log::Info("the sound output is lost");
        if (output != 0 && (isLost || !isWanted)) {
            SDL_AudioQuit();
            output = 0;
        }
        if (output != 0 || !isWanted) continue;
        output = OpenOutput(driver);
        if (output == 0 && !driver) return log::Info("no sound output: playing silently");
        // Another driver would block the hardware that the sound server needs to restart.
        if (output != 0) driver = SDL_GetCurrentAudioDriver();
    }
}

unsigned AudioDevice::OpenOutput(const char* driver) {
    if (SDL_AudioInit(driver) != 0) return 0;
    SDL_AudioSpec format{};
    format.freq = rate_;
    format.format = AUDIO_S16SYS;
    format.channels = kChannels;
    format.samples = kSamplesAtOnce;
    format.userdata = this;
    format.callback = [](void* self, Uint8* samples, int bytes) {
        auto& device = *static_cast<AudioDevice*>(self);
        device.lastPlayed_ = std::chrono::steady_clock::now();
        device.Mix(reinterpret_cast<short*>(samples), bytes / static_cast<int>(kChannels * sizeof(short)));
    };
    const unsigned output = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (output == 0) SDL_AudioQuit();
    SDL_PauseAudioDevice(output, 0);
    return output;
}

}  // namespace engine
