/*
 * Lets callers use the audio without holding the AudioModule or checking that it exists. Nearly
 * all entries are constants made by kOfModule from a method of the module, so a call looks the
 * module up and passes its arguments on. No state is kept here.
 */
#pragma once

#include "framework/modules/Forwarding.h"
#include "game/stage/audio/AudioModule.h"
#include "game/stage/audio/AudioUtils.h"

namespace halcyon {

/// The way to the AudioModule. Before that exists, what plays answers kNoPlayId, getters answer zero, and all
/// else does nothing.
class AudioFacade {
    HALCYON_PLAIN(AudioFacade)

    static constexpr auto GetAudioModule = &Module<AudioModule>;

    // The second template argument is the answer without a module; a plain zero would look like a
    // play id.
    static constexpr auto PlayMusic = kOfModule<&AudioModule::PlayMusic, kNoPlayId>;
    static constexpr auto StopMusic = kOfModule<&AudioModule::StopMusic>;
    static constexpr auto StopAllMusic = kOfModule<&AudioModule::StopAllMusic>;

    // Written as functions because the name is overloaded and loop has a default, neither of which
    // a constant can offer.
    static int PlaySound(const std::string& name, bool loop = false);
    static int PlaySound(int soundId, bool loop = false);
    static constexpr auto StopSound = kOfModule<&AudioModule::StopSound>;
    static constexpr auto StopAllSound = kOfModule<&AudioModule::StopAllSound>;

    static constexpr auto PlaySoundAtPosition = kOfModule<&AudioModule::PlaySoundAtPosition>;
    static constexpr auto CreateSoundController = kOfModule<&AudioModule::CreateSoundController>;
    static constexpr auto RestoreSoundController = kOfModule<&AudioModule::RestoreSoundController>;

    static constexpr auto GetMusicVolume = kOfModule<&AudioModule::GetMusicVolume>;
    static constexpr auto SetMusicVolume = kOfModule<&AudioModule::SetMusicVolume>;
    // SoundController reads this and GetSoundMute for each new source. Before the module exists
    // that gives volume 0, which AudioModule::OnInit later corrects.
    static constexpr auto GetSoundVolume = kOfModule<&AudioModule::GetSoundVolume>;
    static constexpr auto SetSoundVolume = kOfModule<&AudioModule::SetSoundVolume>;
    static constexpr auto SetMusicMute = kOfModule<&AudioModule::SetMusicMute>;
    static constexpr auto GetSoundMute = kOfModule<&AudioModule::GetSoundMute>;
    static constexpr auto SetSoundMute = kOfModule<&AudioModule::SetSoundMute>;
    static constexpr auto SaveVolume = kOfModule<&AudioModule::SaveVolume>;
};

}  // namespace halcyon
