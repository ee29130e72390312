#pragma once

#include <AL/alc.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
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
    void CloseMixer();
    void WantOutput(bool isWanted);
    void KeepOutput();  // runs on its own thread
    unsigned OpenOutput(const char* driver);
    void OnFrame();
    void Mix(short* samples, int count);  // on any thread

    static bool silent;

    const int rate_;
    ALCcontext* context_ = nullptr;
    std::atomic<std::chrono::steady_clock::time_point> lastPlayed_{};
    double owed_ = 0;  // samples to discard

    std::mutex mutex_;  // guards the rest
    std::condition_variable wantedChanged_;
    bool isOutputWanted_ = false;
    ALCdevice* mixer_ = nullptr;
};

}  // namespace engine
