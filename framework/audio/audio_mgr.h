#pragma once

#include <string>
#include <vector>

#include "engine/audio/audio_source.h"
#include "framework/singleton.h"

namespace braxel {

// Plays sound effects and one looping piece of music, by name. The player's settings mute them; muted sounds
// continue silently.
class AudioMgr : public VuvuSingleton<AudioMgr> {
public:
    // Does nothing if the effect is already playing `maxOccurrences` times.
    void PlayEffect(const std::string& name, int maxOccurrences = 5, float volume = 1, float pitch = 1);
    void PlayEffectDelayed(const std::string& name, float delay);
    void StopEffect(const std::string& name);

    // Music that is already playing continues, even if it was fading out.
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
    engine::Routine ChangeMusic(Clip clip, float volume);
    engine::Routine FadeOut();

    std::vector<engine::Ref<engine::AudioSource>> effects_;  // as many as ever played at once
    engine::Ref<engine::AudioSource> music_;
    engine::RoutineHandle fading_;
};

}  // namespace braxel
