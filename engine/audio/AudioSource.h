#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// Plays one clip at a time; an object may have several. Changes are heard from the end of the frame on.
class AudioSource : public Component {
    HALCYON_CLASS(AudioSource, Component)
public:
    void Play();  ///< from the start; nothing without a clip, or while it is inactive or disabled
    void Stop();
    bool IsPlaying() const;

    Ptr<AudioClip> clip;  ///< another one sounds from the next Play on
    float volume = 1;     ///< 0…1
    bool loop = false;
    bool mute = false;  ///< it goes on, unheard
    bool playsWhenEnabled = true;

    /// 0 is heard the same everywhere. 1 comes from the object's place, with the loudness minDistance ÷
    /// distance, where the distance counts from minDistance to maxDistance only.
    float spatialBlend = 0;
    float minDistance = 5, maxDistance = 10;

protected:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
};

/// The ear: sounds are heard from the place of the one that was enabled last, else from the origin.
class AudioListener : public Component {
    HALCYON_CLASS(AudioListener, Component)
public:
    static Ref<AudioListener> GetCurrent();
    Vector3 GetEarPosition() const;

    /// How far before its object it hears: a camera high above the ground, for one, on the ground.
    float ahead = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace halcyon
