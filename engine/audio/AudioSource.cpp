/*
 * Starts and stops sources through the Mixer, which holds what sounds; whether a source plays is
 * asked there too. Listeners join a shared list as they are enabled and leave it as they are
 * disabled, and the last in it is the ear.
 */
#include "engine/audio/AudioSource.h"

#include <vector>

#include "engine/audio/Mixer.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void AudioSource::Play() {
    // The earlier sound fades out as a voice of its own, while the new one starts beside it.
    Stop();
    if (clip && IsActiveAndEnabled()) Mixer::Start(*this);
}
void AudioSource::Stop() {
    Mixer::Stop(*this);
}
bool AudioSource::IsPlaying() const {
    return Mixer::IsPlaying(*this);
}
void AudioSource::OnEnabled() {
    if (playsWhenEnabled) Play();
}

static std::vector<AudioListener*> g_Listeners;

Ref<AudioListener> AudioListener::GetCurrent() {
    return g_Listeners.empty() ? nullptr : g_Listeners.back();
}
Vector3 AudioListener::GetEarPosition() const {
    return GetTransform()->TransformPoint({0, 0, ahead});
}
void AudioListener::OnEnabled() {
    g_Listeners.push_back(this);
}
void AudioListener::OnDisabled() {
    // It may stand anywhere in the list: if A and then B were enabled and B goes, A is current
    // again.
    std::erase(g_Listeners, this);
}

HALCYON_DESCRIBE(AudioSource) {
    type.Setting("clip", &AudioSource::clip)
        .Setting("volume", &AudioSource::volume)
        .Setting("loop", &AudioSource::loop)
        .Setting("mute", &AudioSource::mute)
        .Setting("playsWhenEnabled", &AudioSource::playsWhenEnabled)
        .Setting("spatialBlend", &AudioSource::spatialBlend)
        .Setting("minDistance", &AudioSource::minDistance)
        .Setting("maxDistance", &AudioSource::maxDistance)
        .Method("Play", &AudioSource::Play)
        .Method("Stop", &AudioSource::Stop)
        .Property("isPlaying", &AudioSource::IsPlaying);
}
HALCYON_DESCRIBE(AudioListener) {
    type.Setting("ahead", &AudioListener::ahead);
}

}  // namespace halcyon
