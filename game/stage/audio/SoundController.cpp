/*
 * Plays sounds on a small set of reusable sources. PlaySound reserves a player and asks for the
 * clip; when that arrives, OnSoundAssetLoaded finds the player by its play id and starts it.
 * Whether a player can be reused is told by its freeTime alone, so no update step is needed.
 * Volume and mute come from AudioFacade when a source is made, and from the AudioModule's calls
 * afterwards.
 */
#include "game/stage/audio/SoundController.h"

#include <algorithm>
#include <limits>

#include "assets/load/XResourceLoader.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "game/stage/audio/AudioFacade.h"
#include "game/stage/audio/AudioModule.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

// ---- Playing ----

int SoundController::PlaySound(const std::string& name, bool loop) {
    if (m_IsPositional && !CameraManager::GetInstance()->IsInCameraView(GetTransform()->GetPosition()))
        return kNoPlayId;
    // The id is used up even if no player is free, so later sounds do not share it.
    const int playId = ++m_LastPlayId;
    // The player is reserved for 5 seconds: asked for at time 10, it may be taken from 15 on. A
    // later clip still starts if nobody has taken it.
    Player* player = GetAvailablePlayer();
    if (!player) return kNoPlayId;

    *player = {player->source, playId, true, loop, Clock::UnscaledTime() + LoadingTimeOut};
    // The id is captured rather than the player, whose address can change when m_Players grows or
    // shrinks.
    const auto arrive = [this, playId](const Ptr<Asset>& asset) {
        if (const Ptr<AudioClip> clip = asset.As<AudioClip>()) OnSoundAssetLoaded(playId, clip);
    };
    XResourceLoader::GetInstance()->LoadAssetAsync(AudioUtils::GetSoundPath(name), &TypeOf<AudioClip>(),
                                                   {this, arrive});
    return playId;
}

SoundController::Player* SoundController::GetAvailablePlayer() {
    // Players whose source has been destroyed go first, so that they neither get picked nor count
    // towards the limit.
    std::erase_if(m_Players, [](const Player& player) { return !player.source; });
    for (Player& player : m_Players)
        if (player.freeTime <= Clock::UnscaledTime()) return &player;
    if (std::ssize(m_Players) >= m_MaxPlayerCount) return nullptr;

    const Ref<AudioSource> source = GetObject()->AddComponent<AudioSource>();
    if (!source) return nullptr;
    source->playsWhenEnabled = false;
    // A new source has missed earlier changes of volume and mute, so it reads the present ones.
    source->volume = AudioUtils::ToSourceVolume(AudioFacade::GetSoundVolume());
    source->mute = AudioFacade::GetSoundMute();
    ApplyPositional(*source);
    m_Players.push_back({.source = source});
    return &m_Players.back();
}

void SoundController::OnSoundAssetLoaded(int playId, const Ptr<AudioClip>& clip) {
    // A stopped or replaced sound no longer has this id, so its late clip is dropped.
    for (Player& player : m_Players)
        if (player.isLoading && player.playId == playId && player.source) return player.Start(clip);
}

void SoundController::Player::Start(const Ptr<AudioClip>& clip) {
    isLoading = false;
    // A loop is not free until it is stopped; a clip of 2 seconds started at 10 frees its player
    // at 12.
    freeTime = loops ? std::numeric_limits<double>::infinity() : Clock::UnscaledTime() + clip->GetLength();
    source->clip = clip;
    source->loop = loops;
    // Read again, because Reset clears the mute and it may have changed during loading.
    source->mute = AudioFacade::GetSoundMute();
    source->Play();
}

// ---- Stopping ----

void SoundController::Player::Reset() {
    *this = {.source = source};
    // By now the player is free and its pending clip will find no match, even if the source is
    // gone.
    if (!source) return;
    source->Stop();
    source->clip = nullptr;
    source->mute = false;
}

void SoundController::StopSound(int playId) {
    // kNoPlayId can match a player that was reset, and resetting that again changes nothing.
    const auto player = std::ranges::find(m_Players, playId, &Player::playId);
    if (player != m_Players.end()) player->Reset();
}

void SoundController::StopAllSound() {
    for (Player& player : m_Players)
        player.Reset();
}

void SoundController::StopAllLoopSound() {
    // The flag is set on request, so loops that are still loading are stopped too.
    for (Player& player : m_Players)
        if (player.loops) player.Reset();
}

// Loading sounds count as unfinished until their time runs out, and a playing loop does so until
// stopped. With no players the answer is true.
bool SoundController::IsAllComplete() const {
    const double now = Clock::UnscaledTime();
    return std::ranges::all_of(m_Players, [now](const Player& player) { return player.freeTime <= now; });
}

// ---- How it sounds ----

void SoundController::Set3DEffectEnabled(bool isPositional) {
    // Kept for players made later, which GetAvailablePlayer sets up with ApplyPositional.
    m_IsPositional = isPositional;
    for (const Player& player : m_Players)
        if (player.source) ApplyPositional(*player.source);
}

void SoundController::ApplyPositional(AudioSource& source) const {
    // 1 makes the source fully spatial and 0 leaves it flat.
    source.spatialBlend = m_IsPositional ? 1 : 0;
    source.minDistance = MinDistanceIn3dSpread;
    source.maxDistance = MaxDistanceIn3dSpread;
}

void SoundController::SetMuteAllSound(bool isMute) {
    for (const Player& player : m_Players)
        if (player.source) player.source->mute = isMute;
}

void SoundController::OnSoundVolumeChanged(int volume) {
    for (const Player& player : m_Players)
        if (player.source) player.source->volume = AudioUtils::ToSourceVolume(volume);
}

/// What a player of a sound may be doing, for scripts.
HALCYON_ENUM(SoundPlayerState, Free, Loading, Playing)

HALCYON_DESCRIBE(SoundController) {
    // SetMuteAllSound is registered under a second name, OnSoundMuteChanged, so scripts can call
    // either.
    type.Constant("LoadingTimeOut", LoadingTimeOut)
        .Constant("MinDistanceIn3dSpread", MinDistanceIn3dSpread)
        .Constant("MaxDistanceIn3dSpread", MaxDistanceIn3dSpread)
        .Method("PlaySound", &SoundController::PlaySound, false)
        .Method("StopSound", &SoundController::StopSound)
        .Method("StopAllSound", &SoundController::StopAllSound)
        .Method("StopAllLoopSound", &SoundController::StopAllLoopSound)
        .Method("IsAllComplete", &SoundController::IsAllComplete)
        .Method("Set3DEffectEnabled", &SoundController::Set3DEffectEnabled)
        .Method("SetMaxPlayerCount", &SoundController::SetMaxPlayerCount)
        .Method("SetMuteAllSound", &SoundController::SetMuteAllSound)
        .Method("OnSoundMuteChanged", &SoundController::SetMuteAllSound)
        .Method("OnSoundVolumeChanged", &SoundController::OnSoundVolumeChanged);
}

}  // namespace halcyon
