#pragma once

#include <string>
#include <vector>

#include "engine/audio/audio_source.h"
#include "framework/singleton.h"

namespace braxel {

// Sound effects and one looping piece of music, by name. The player's settings mute them; a muted sound plays
// on silently.
class AudioMgr : public VuvuSingleton<AudioMgr> {
public:
    // Dropped when the effect sounds `maxOccurrences` times already.
    void PlayEffect(const std::string& name, int maxOccurrences = 5, float volume = 1, float pitch = 1);
    void PlayEffectDelayed(const std::string& name, float delay);
    void StopEffect(const std::string& name);

    // Music that plays already goes on as it is, even where it was fading out.
    void PlayBGM(const std::string& name, float volume);
    void StopBGM();  // fades out

private:
    using Clip = std::shared_ptr<const engine::SoundClip>;

    void OnInit() override;
    void OnRelease() override;
    void OnMusicSettingChange();
    void OnSFXSettingChange();

    Clip FindEffect(const std::string& name) const;
    engine::AudioSource& FreeSource();
    engine::Routine FadeOut();

    std::vector<engine::Ref<engine::AudioSource>> effects_;  // as many as ever sounded at once
    engine::Ref<engine::AudioSource> music_;
    engine::RoutineHandle fading_;
};

}  // namespace braxel
