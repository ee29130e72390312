#pragma once

#include <AL/alc.h>

#include <string>

#include "engine/core/event.h"

namespace engine {

// Mixes all sounds and plays them. If the machine has no sound output, and in tests, sounds are mixed at the
// pace of the frames and discarded, so that code can still wait for their end. If the output is lost, because
// the sound server ended or a device was unplugged, it is opened again as soon as possible. All sounds pause
// with the program.
class AudioDevice {
public:
    static AudioDevice& Get();
    // Call before the first sound. Used by the headless client and by tests.
    static void UseSilence() { silent = true; }

    // Raised for every sound that starts, with the name of its clip.
    Event<const std::string&> onPlay;

private:
    AudioDevice();
    ~AudioDevice();
    void OpenOutput();
    void CloseOutput();
    void KeepOutput();
    void RenderSilence();

    static bool silent;

    ALCdevice* mixer_ = nullptr;
    ALCcontext* context_ = nullptr;
    unsigned output_ = 0;    // 0 is none
    double sinceTried_ = 0;  // seconds, while the output is lost
    double owed_ = 0;
};

}  // namespace engine
