#pragma once

#include "engine/core/Math.h"
#include "game/stage/audio/AudioUtils.h"

namespace halcyon {

class AudioModule;
class SoundController;

/// The way to the AudioModule. Before that exists, what plays answers kNoPlayId, getters answer zero, and all
/// else does nothing.
class AudioFacade {
    HALCYON_PLAIN(AudioFacade)

    static Ptr<AudioModule> GetAudioModule();

    static int PlayMusic(int type, const std::string& name);
    static void StopMusic(int playId);
    static void StopAllMusic();

    static int PlaySound(const std::string& name, bool loop = false);
    static int PlaySound(int soundId, bool loop = false);
    static void StopSound(int playId);
    static void StopAllSound();

    static void PlaySoundAtPosition(const std::string& name, Vector3 position);
    static Ref<SoundController> CreateSoundController();
    static void RestoreSoundController(Ref<SoundController> controller);

    static int GetMusicVolume();
    static void SetMusicVolume(int volume);
    static int GetSoundVolume();
    static void SetSoundVolume(int volume);
    static void SetMusicMute(bool isMute);
    static bool GetSoundMute();
    static void SetSoundMute(bool isMute);
    static void SaveVolume();
};

}  // namespace halcyon
