#pragma once

#include <string>

#include "engine/core/event.h"

struct ALCcontext;
struct ALCdevice;

namespace engine {

// The machine's sound output. Where there is none, or in tests, sounds play into the void at the pace of the
// frames, so that everything that waits for a sound's end goes on.
class AudioDevice {
public:
    static AudioDevice& Get();
    // Call before the first sound; the headless client and the tests do.
    static void UseSilence() { silent = true; }

    // Holds all sound while the application is paused.
    void SetHeld(bool held);

    // The clip name of every sound that starts.
    Event<const std::string&> onPlay;

private:
    AudioDevice();
    ~AudioDevice();
    void RenderSilence();

    static bool silent;

    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;
    double owed_ = 0;
};

}  // namespace engine
