#include "engine/audio/sound_stream.h"

#include <AL/al.h>

namespace engine {

SoundStream::SoundStream(const std::filesystem::path& file, unsigned source) : file_(file), source_(source) {
    alSourcei(source_, AL_BUFFER, 0);
    alGenBuffers(static_cast<ALsizei>(buffers_.size()), buffers_.data());
    heard_.assign(buffers_.begin(), buffers_.end());
}

SoundStream::~SoundStream() {
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    alDeleteBuffers(static_cast<ALsizei>(buffers_.size()), buffers_.data());
}

bool SoundStream::Continue(bool loops) {
    ALint ended = 0;
    for (alGetSourcei(source_, AL_BUFFERS_PROCESSED, &ended); ended > 0; --ended) {
        alSourceUnqueueBuffers(source_, 1, &heard_.emplace_back());
    }
    while (!heard_.empty() && Fill(heard_.back(), loops)) {
        alSourceQueueBuffers(source_, 1, &heard_.back());
        heard_.pop_back();
    }
    if (heard_.size() == buffers_.size()) return false;
    // Starts the source, also after a buffer underrun: a frame may have taken longer than the decoded part.
    ALint state = 0;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) alSourcePlay(source_);
    return true;
}

bool SoundStream::Fill(unsigned buffer, bool loops) {
    constexpr double kSeconds = 0.5;
    if (file_.Read(kSeconds, buffer)) return true;
    if (!loops) return false;
    file_.Rewind();
    return file_.Read(kSeconds, buffer);
}

}  // namespace engine
