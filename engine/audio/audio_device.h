#pragma once

#include <string>

#include "engine/core/event.h"

struct ALCcontext_struct;
struct ALCdevice_struct;

namespace engine {

// The machine's sound output. Where there is none, or in tests, sounds play into the void at the pace of the
// frames, so that everything that waits for a sound's end goes on. It holds still while the program is
// paused.
class AudioDevice {
public:
    static AudioDevice& Get();
    // Call before the first sound; the headless client and the tests do.
    static void UseSilence() { silent = true; }

    // The clip name of every sound that starts.
    Event<const std::string&> onPlay;

private:
    AudioDevice();
    ~AudioDevice();
    void RenderSilence();

    static bool silent;

    ALCdevice_struct* device_ = nullptr;
    ALCcontext_struct* context_ = nullptr;
    double owed_ = 0;
};

}  // namespace engine
