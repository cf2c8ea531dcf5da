#pragma once

#include "engine/core/Math.h"
#include "game/stage/audio/MusicSwitch.h"
#include "game/stage/audio/SoundControllerPool.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// Owns all that is heard: the music, the sounds without a place, and the controllers for those with one. The
/// first two sound from the game camera. Volumes run from 0 to 100.
class AudioModule final : public GameBaseModule {
    HALCYON_CLASS(AudioModule, GameBaseModule)
public:
    static constexpr int MusicDefaultVolume = 70, SoundDefaultVolume = 70;

    // Music; see MusicSwitch. The type is a MusicPlayType.
    int PlayMusic(int type, const std::string& name);
    void StopMusic(int playId);
    void StopAllMusic();

    // Sounds without a place. They answer a play id, or kNoPlayId.
    int PlaySound(const std::string& name, bool loop);
    int PlaySound(int soundId, bool loop);  ///< a row of the table audioPath
    void StopSound(int playId);
    void StopAllSound();

    // Sounds in the world; see SoundControllerPool.
    void PlaySoundAtPosition(const std::string& name, Vector3 position);
    Ref<SoundController> CreateSoundController() { return m_Pool.Borrow(); }
    void RestoreSoundController(Ref<SoundController> controller) { m_Pool.GiveBack(controller); }

    int GetMusicVolume() const { return m_MusicVolume; }
    void SetMusicVolume(int volume);
    int GetSoundVolume() const { return m_SoundVolume; }
    void SetSoundVolume(int volume);
    bool GetMusicMute() const { return m_IsMusicMute; }
    void SetMusicMute(bool isMute);
    bool GetSoundMute() const { return m_IsSoundMute; }
    void SetSoundMute(bool isMute);  ///< nothing where the camera has no controller
    /// For the next run; muting is not saved. False when the player's settings cannot be written.
    bool SaveVolume();

    CallbackChain<int> OnMusicVolumeChanged, OnSoundVolumeChanged;
    CallbackChain<bool> OnSoundMuteChanged;

    void OnUpdate();  ///< its frame step
    void StopUpdater() { m_Updater.Cancel(); }

protected:
    void OnInit() override;
    void OnDestroy() override { SaveVolume(); }

private:
    void LoadVolumes();
    void ApplyMusic();

    TimedCall m_Updater;
    MusicSwitch m_Music;
    std::array<Ref<AudioSource>, 2> m_MusicSources;  // one for each of its players
    Ref<SoundController> m_DefaultController;
    SoundControllerPool m_Pool;
    int m_MusicVolume = MusicDefaultVolume, m_SoundVolume = SoundDefaultVolume;
    bool m_IsMusicMute = false, m_IsSoundMute = false;
};

}  // namespace halcyon
