/*
 * Runs the game's music and sounds and keeps their volumes. Music requests go to m_Music, which
 * decides what its two players hold; ApplyMusic then copies that onto two real sources, after each
 * request or stop and once per update. Sounds without a place go to the controller found under the
 * camera, and those in the world to controllers borrowed from m_Pool. Volume and mute are held
 * here and pushed out to whatever is already sounding.
 */
#include "game/stage/audio/AudioModule.h"

#include <utility>

#include "assets/load/XResourceLoader.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/MediaTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Settings.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "framework/transform/GameView.h"

namespace halcyon {
namespace {

constexpr const char* MusicVolumePrefKey = "CsMusicVolumePrefKey";
constexpr const char* SoundVolumePrefKey = "CsSoundVolumePrefKey";
constexpr const char* MusicVolumeStatePrefKey = "CsMusicVolumeStatePrefKey";  // 1 is audible
constexpr const char* SoundVolumeStatePrefKey = "CsSoundVolumeStatePrefKey";

/// They are many, and a volume changes seldom: so it is not they who listen.
template <class Tell>
void ForEachController(const Tell& tell) {
    // Searching the world on each change spares the controllers from having to register and
    // unregister.
    for (const Ref<SoundController>& controller : World::FindAll<SoundController>(true))
        tell(*controller);
}

}  // namespace

void AudioModule::OnInit() {
    // The volumes come first, because the loop below hands the loaded value to the controllers.
    LoadVolumes();
    // Players that were made before the module are silent.
    ForEachController(
        [this](SoundController& controller) { controller.OnSoundVolumeChanged(m_SoundVolume); });
    const Ref<Transform> root = m_Pool.GetRoot();
    const Ref<Camera> camera = GameView::GetWorldCamera();
    // Without a world camera the music sounds from the pool's root. There is then no default
    // controller either, so sounds without a place answer kNoPlayId.
    const Ref<SceneObject> ear = camera ? camera->GetObject() : root->GetObject();
    // The order matters: source i plays what player i of m_Music holds.
    for (Ref<AudioSource>& source : m_MusicSources) {
        source = ear->AddComponent<AudioSource>();
        source->playsWhenEnabled = false;
        source->loop = true;
    }
    if (camera) m_DefaultController = camera->GetComponentInChildren<SoundController>();
    m_Updater = CallRepeating(0, 0, {this, &AudioModule::OnUpdate});
}

void AudioModule::OnUpdate() {
    // The fades advance before ApplyMusic, so that this frame's ratios are heard in this frame.
    m_Music.Step(float(Clock::Step()));
    ApplyMusic();
    m_Pool.TakeBackFinished();
}

// ---- Music ----

int AudioModule::PlayMusic(int type, const std::string& name) {
    // The wish is filed before loading starts, so that the clip finds it however soon it arrives.
    const int playId = m_Music.Request(type, name);
    const auto arrive = [this, name](const Ptr<Asset>& asset) {
        // Clips are matched by name, so one arrival serves all wishes for that piece. After a
        // failed load the wish stays without a clip.
        if (const Ptr<AudioClip> clip = asset.As<AudioClip>()) m_Music.Arrive(name, clip);
        ApplyMusic();
    };
    XResourceLoader::GetInstance()->LoadAssetAsync(AudioUtils::GetMusicPath(name), &TypeOf<AudioClip>(),
                                                   {this, arrive});
    return playId;
}

void AudioModule::StopMusic(int playId) {
    m_Music.Stop(playId);
    ApplyMusic();
}

void AudioModule::StopAllMusic() {
    m_Music.StopAll();
    ApplyMusic();
}

// Makes the sources match the players. It may be called at any time, since a source that already
// plays the right clip is not restarted.
void AudioModule::ApplyMusic() {
    for (std::size_t i = 0; i < m_MusicSources.size(); ++i) {
        const MusicSwitch::Player& player = m_Music.GetPlayers()[i];
        AudioSource* source = m_MusicSources[i].Get();
        // A source may have gone together with the object it was added to.
        if (!source) continue;
        // The fade scales the chosen volume: a ratio of 0.5 at volume 70 gives 0.35.
        source->volume = player.ratio * AudioUtils::ToSourceVolume(m_MusicVolume);
        source->mute = m_IsMusicMute;
        // Nothing to do when both are without a clip, or when the right one is playing. A source
        // that holds the right clip but has fallen silent goes on to be started again.
        if (source->clip == player.clip && (!player.clip || source->IsPlaying())) continue;
        source->clip = player.clip;
        source->Play();
    }
}

// ---- Sounds ----

int AudioModule::PlaySound(const std::string& name, bool loop) {
    return m_DefaultController ? m_DefaultController->PlaySound(name, loop) : kNoPlayId;
}

int AudioModule::PlaySound(int soundId, bool loop) {
    // The table is asked only if something could play the sound. A null or empty name ends in
    // kNoPlayId, like a missing controller.
    const std::string* name =
        m_DefaultController ? GetTable<AudioPathCTable>().GetAudioName(soundId) : nullptr;
    return name && !TableUtil::isEmptyString(*name) ? PlaySound(*name, loop) : kNoPlayId;
}

void AudioModule::StopSound(int playId) {
    if (m_DefaultController) m_DefaultController->StopSound(playId);
}

void AudioModule::StopAllSound() {
    if (m_DefaultController) m_DefaultController->StopAllSound();
}

void AudioModule::PlaySoundAtPosition(const std::string& name, Vector3 position) {
    const Ref<SoundController> controller = m_Pool.Borrow();
    // Position and 3D effect are set before playing, because a positional PlaySound first tests
    // whether its place is in the camera's view.
    controller->GetTransform()->SetPosition(position);
    controller->Set3DEffectEnabled(true);
    controller->PlaySound(name, false);
    // The controller is handed back while its clip may still be loading; OnUpdate calls
    // TakeBackFinished for those that are done.
    m_Pool.GiveBack(controller);
}

// ---- Volumes ----

void AudioModule::LoadVolumes() {
    // A missing key falls back to the default of 70.
    m_MusicVolume = Settings::GetInt(MusicVolumePrefKey, MusicDefaultVolume);
    // Older clients kept one volume for both.
    m_SoundVolume =
        Settings::GetInt(SoundVolumePrefKey, Settings::GetInt(MusicVolumePrefKey, SoundDefaultVolume));
    // Only a stored 0 mutes; without the key the music is audible.
    m_IsMusicMute = Settings::GetInt(MusicVolumeStatePrefKey, 1) == 0;
    m_IsSoundMute = Settings::GetInt(SoundVolumeStatePrefKey, 1) == 0;
}

bool AudioModule::SaveVolume() {
    Settings::SetInt(MusicVolumePrefKey, m_MusicVolume);
    Settings::SetInt(SoundVolumePrefKey, m_SoundVolume);
    return Settings::Save();
}

void AudioModule::SetMusicVolume(int volume) {
    // The new value is stored before anyone is told, so listeners that ask for the volume read the
    // new one. Setting the same value again tells nobody.
    if (std::exchange(m_MusicVolume, volume) == volume) return;
    ApplyMusic();
    OnMusicVolumeChanged(volume);
}

void AudioModule::SetSoundVolume(int volume) {
    if (std::exchange(m_SoundVolume, volume) == volume) return;
    // This reaches the sources that exist now; those made later read the volume through
    // AudioFacade.
    ForEachController([volume](SoundController& controller) { controller.OnSoundVolumeChanged(volume); });
    OnSoundVolumeChanged(volume);
}

void AudioModule::SetMusicMute(bool isMute) {
    // Muting leaves the switch running: fades and changes of piece go on unheard.
    m_IsMusicMute = isMute;
    ApplyMusic();
}

void AudioModule::SetSoundMute(bool isMute) {
    if (!m_DefaultController) return;
    // Stored first, because a sound that starts later takes its mute from here. Unlike a volume,
    // an unchanged value is still passed on.
    m_IsSoundMute = isMute;
    ForEachController([isMute](SoundController& controller) { controller.SetMuteAllSound(isMute); });
    OnSoundMuteChanged(isMute);
}

HALCYON_DESCRIBE(AudioModule) {
    // MusicFadeFrameRate is derived: 1 / 0.5 gives 2, the share of full volume that a fade covers
    // per second.
    type.Constant("MusicVolumePrefKey", MusicVolumePrefKey)
        .Constant("SoundVolumePrefKey", SoundVolumePrefKey)
        .Constant("MusicVolumeStatePrefKey", MusicVolumeStatePrefKey)
        .Constant("SoundVolumeStatePrefKey", SoundVolumeStatePrefKey)
        .Constant("MusicDefaultVolume", MusicDefaultVolume)
        .Constant("SoundDefaultVolume", SoundDefaultVolume)
        .Constant("MusicFadeDuration", MusicSwitch::MusicFadeDuration)
        .Constant("MusicStayDuration", MusicSwitch::MusicStayDuration)
        .Constant("MusicFadeFrameRate", 1 / MusicSwitch::MusicFadeDuration);

    type.Method("PlayMusic", &AudioModule::PlayMusic)
        .Method("StopMusic", &AudioModule::StopMusic)
        .Method("StopAllMusic", &AudioModule::StopAllMusic)
        .Method("PlaySound", Overload<const std::string&, bool>(&AudioModule::PlaySound), false)
        .Method("PlaySound", Overload<int, bool>(&AudioModule::PlaySound), false)
        .Method("StopSound", &AudioModule::StopSound)
        .Method("StopAllSound", &AudioModule::StopAllSound)
        .Method("PlaySoundAtPosition", &AudioModule::PlaySoundAtPosition)
        .Method("CreateSoundController", &AudioModule::CreateSoundController)
        .Method("RestoreSoundController", &AudioModule::RestoreSoundController)
        .Method("GetMusicVolume", &AudioModule::GetMusicVolume)
        .Method("SetMusicVolume", &AudioModule::SetMusicVolume)
        .Method("GetSoundVolume", &AudioModule::GetSoundVolume)
        .Method("SetSoundVolume", &AudioModule::SetSoundVolume)
        .Method("GetMusicMute", &AudioModule::GetMusicMute)
        .Method("SetMusicMute", &AudioModule::SetMusicMute)
        .Method("GetSoundMute", &AudioModule::GetSoundMute)
        .Method("SetSoundMute", &AudioModule::SetSoundMute)
        .Method("SaveVolume", &AudioModule::SaveVolume)
        .Method("StopUpdater", &AudioModule::StopUpdater)
        .Property("OnMusicVolumeChanged", &AudioModule::OnMusicVolumeChanged)
        .Property("OnSoundVolumeChanged", &AudioModule::OnSoundVolumeChanged)
        .Property("OnSoundMuteChanged", &AudioModule::OnSoundMuteChanged);
}

}  // namespace halcyon
