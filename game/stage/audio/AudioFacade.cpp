#include "game/stage/audio/AudioFacade.h"

#include "engine/object/ClassBuilder.h"
#include "framework/modules/CallModule.h"
#include "game/stage/audio/AudioModule.h"

namespace halcyon {

Ptr<AudioModule> AudioFacade::GetAudioModule() {
    return Module<AudioModule>();
}

int AudioFacade::PlayMusic(int type, const std::string& name) {
    const Ptr<AudioModule> module = GetAudioModule();
    return module ? module->PlayMusic(type, name) : kNoPlayId;
}
void AudioFacade::StopMusic(int playId) {
    CallModule(&AudioModule::StopMusic, playId);
}
void AudioFacade::StopAllMusic() {
    CallModule(&AudioModule::StopAllMusic);
}
int AudioFacade::PlaySound(const std::string& name, bool loop) {
    const Ptr<AudioModule> module = GetAudioModule();
    return module ? module->PlaySound(name, loop) : kNoPlayId;
}
int AudioFacade::PlaySound(int soundId, bool loop) {
    const Ptr<AudioModule> module = GetAudioModule();
    return module ? module->PlaySound(soundId, loop) : kNoPlayId;
}
void AudioFacade::StopSound(int playId) {
    CallModule(&AudioModule::StopSound, playId);
}
void AudioFacade::StopAllSound() {
    CallModule(&AudioModule::StopAllSound);
}
void AudioFacade::PlaySoundAtPosition(const std::string& name, Vector3 position) {
    CallModule(&AudioModule::PlaySoundAtPosition, name, position);
}
Ref<SoundController> AudioFacade::CreateSoundController() {
    return CallModule(&AudioModule::CreateSoundController);
}
void AudioFacade::RestoreSoundController(Ref<SoundController> controller) {
    CallModule(&AudioModule::RestoreSoundController, controller);
}
int AudioFacade::GetMusicVolume() {
    return CallModule(&AudioModule::GetMusicVolume);
}
void AudioFacade::SetMusicVolume(int volume) {
    CallModule(&AudioModule::SetMusicVolume, volume);
}
int AudioFacade::GetSoundVolume() {
    return CallModule(&AudioModule::GetSoundVolume);
}
void AudioFacade::SetSoundVolume(int volume) {
    CallModule(&AudioModule::SetSoundVolume, volume);
}
void AudioFacade::SetMusicMute(bool isMute) {
    CallModule(&AudioModule::SetMusicMute, isMute);
}
bool AudioFacade::GetSoundMute() {
    return CallModule(&AudioModule::GetSoundMute);
}
void AudioFacade::SetSoundMute(bool isMute) {
    CallModule(&AudioModule::SetSoundMute, isMute);
}
void AudioFacade::SaveVolume() {
    CallModule(&AudioModule::SaveVolume);
}

HALCYON_DESCRIBE(AudioFacade) {
    type.Property("AudioModule", &AudioFacade::GetAudioModule)
        .Method("PlayMusic", &AudioFacade::PlayMusic)
        .Method("StopMusic", &AudioFacade::StopMusic)
        .Method("StopAllMusic", &AudioFacade::StopAllMusic)
        .Method("PlaySound", Overload<const std::string&, bool>(&AudioFacade::PlaySound), false)
        .Method("PlaySound", Overload<int, bool>(&AudioFacade::PlaySound), false)
        .Method("StopSound", &AudioFacade::StopSound)
        .Method("StopAllSound", &AudioFacade::StopAllSound)
        .Method("PlaySoundAtPosition", &AudioFacade::PlaySoundAtPosition)
        .Method("CreateSoundController", &AudioFacade::CreateSoundController)
        .Method("RestoreSoundController", &AudioFacade::RestoreSoundController)
        .Method("GetMusicVolume", &AudioFacade::GetMusicVolume)
        .Method("SetMusicVolume", &AudioFacade::SetMusicVolume)
        .Method("GetSoundVolume", &AudioFacade::GetSoundVolume)
        .Method("SetSoundVolume", &AudioFacade::SetSoundVolume)
        .Method("SetMusicMute", &AudioFacade::SetMusicMute)
        .Method("GetSoundMute", &AudioFacade::GetSoundMute)
        .Method("SetSoundMute", &AudioFacade::SetSoundMute)
        .Method("SaveVolume", &AudioFacade::SaveVolume);
}

}  // namespace halcyon
