/*
 * Defines the two PlaySound overloads and describes the facade for scripts. Both pass straight on
 * to the AudioModule, or answer kNoPlayId while there is none.
 */
#include "game/stage/audio/AudioFacade.h"

#include "engine/object/ClassBuilder.h"
#include "game/stage/audio/SoundController.h"

namespace halcyon {

// Overload picks the module's method by its parameter types, since the name alone would be
// ambiguous as a template argument.
int AudioFacade::PlaySound(const std::string& name, bool loop) {
    return kOfModule<Overload<const std::string&, bool>(&AudioModule::PlaySound), kNoPlayId>(name, loop);
}
int AudioFacade::PlaySound(int soundId, bool loop) {
    return kOfModule<Overload<int, bool>(&AudioModule::PlaySound), kNoPlayId>(soundId, loop);
}

// The forwarders are constexpr values and so are registered without an address operator; PlaySound
// is a real function and needs its overload named. Both of its entries share one script name.
HALCYON_DESCRIBE(AudioFacade) {
    type.Property("AudioModule", GetAudioModule)
        .Method("PlayMusic", PlayMusic)
        .Method("StopMusic", StopMusic)
        .Method("StopAllMusic", StopAllMusic)
        .Method("PlaySound", Overload<const std::string&, bool>(&AudioFacade::PlaySound), false)
        .Method("PlaySound", Overload<int, bool>(&AudioFacade::PlaySound), false)
        .Method("StopSound", StopSound)
        .Method("StopAllSound", StopAllSound)
        .Method("PlaySoundAtPosition", PlaySoundAtPosition)
        .Method("CreateSoundController", CreateSoundController)
        .Method("RestoreSoundController", RestoreSoundController)
        .Method("GetMusicVolume", GetMusicVolume)
        .Method("SetMusicVolume", SetMusicVolume)
        .Method("GetSoundVolume", GetSoundVolume)
        .Method("SetSoundVolume", SetSoundVolume)
        .Method("SetMusicMute", SetMusicMute)
        .Method("GetSoundMute", GetSoundMute)
        .Method("SetSoundMute", SetSoundMute)
        .Method("SaveVolume", SaveVolume);
}

}  // namespace halcyon
