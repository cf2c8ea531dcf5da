#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "game/stage/audio/AudioUtils.h"

namespace halcyon {

class AudioClip;
class AudioSource;

/// Plays a few sounds at once, each on a source of its own, as soon as their clips have come. Its play ids
/// mean nothing to other controllers. Switching its object off stops them all.
class SoundController final : public Component {
    HALCYON_CLASS(SoundController, Component)
public:
    static constexpr float LoadingTimeOut = 5;  ///< seconds that a player waits for its clip
    static constexpr float MinDistanceIn3dSpread = 5, MaxDistanceIn3dSpread = 10;

    /// kNoPlayId when all players are busy, and for a positional sound outside the camera's view.
    int PlaySound(const std::string& name, bool loop);
    void StopSound(int playId);
    void StopAllSound();
    void StopAllLoopSound();
    bool IsAllComplete() const;

    void Set3DEffectEnabled(bool isPositional);
    void SetMaxPlayerCount(int count) { m_MaxPlayerCount = count; }  ///< those that it has made stay
    void SetMuteAllSound(bool isMute);
    void OnSoundVolumeChanged(int volume);

protected:
    void OnDisabled() override { StopAllSound(); }

private:
    friend class SoundControllerPool;

    struct Player {
        Ref<AudioSource> source;
        int playId = kNoPlayId;
        bool isLoading = false, loops = false;
        double freeTime = 0;  // unscaled; from then on another sound may take it

        void Start(const Ptr<AudioClip>& clip);
        void Reset();
    };

    Player* GetAvailablePlayer();
    void ApplyPositional(AudioSource& source) const;
    void OnSoundAssetLoaded(int playId, const Ptr<AudioClip>& clip);

    std::vector<Player> m_Players;
    int m_LastPlayId = 0, m_MaxPlayerCount = 5;
    bool m_IsPositional = false, m_IsBorrowed = false;
};

}  // namespace halcyon
