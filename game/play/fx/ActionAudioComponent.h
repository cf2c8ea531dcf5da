#pragma once

#include <array>
#include <limits>
#include <string>

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"
#include "game/play/fx/HeldSound.h"

namespace halcyon {

/// One footstep, or a sound that lasts as long as it moves.
HALCYON_ENUM(EventAudioType, Walk, WalkLoop)

/// Makes an entity's walking heard. Its kinds know which table names the sounds.
class ActionAudioComponent : public AbstractEntityComponent, public IMoveObserver {
    HALCYON_PART(ActionAudioComponent, AbstractEntityComponent)
public:
    static constexpr const char* WalkSoundEventName = "Event_WalkSound";
    static constexpr double SoundMinPlayInterval = 0.2;  ///< real seconds between two of one type
    using Super::Super;

    void RegisterEvent(EventAudioType type, std::string audioName) { Of(type).name = std::move(audioName); }
    void PlayAudio(EventAudioType type);
    void PlayLoopAudio(EventAudioType type);  ///< unless it runs
    void StopLoopAudio(EventAudioType type) { Of(type).loop.Stop(); }
    void OnSkelEventEnter(const std::string& eventName);

protected:
    void OnAdd() override;

private:
    struct Sound {
        std::string name;
        double lastPlayed = std::numeric_limits<double>::lowest();
        HeldSound loop;
    };

    void OnStartMove() override { PlayLoopAudio(EventAudioType::WalkLoop); }
    void OnEndMove() override { StopLoopAudio(EventAudioType::WalkLoop); }
    Sound& Of(EventAudioType type) { return m_Sounds.at(std::size_t(type)); }

    std::array<Sound, 2> m_Sounds;
};

class MonsterActionAudioComponent final : public ActionAudioComponent {
    HALCYON_CLASS(MonsterActionAudioComponent, ActionAudioComponent)
public:
    using Super::Super;
    void InitWithMonsterConfig(const FightObjectCVO* row);
};

class NpcActionAudioComponent final : public ActionAudioComponent {
    HALCYON_CLASS(NpcActionAudioComponent, ActionAudioComponent)
public:
    using Super::Super;
    void InitWithDynamicObjectConfig(const DynamicObjectShowCVO* row);
};

/// Only the own player's steps are heard.
class PlayerActionAudioComponent final : public ActionAudioComponent {
    HALCYON_CLASS(PlayerActionAudioComponent, ActionAudioComponent)
public:
    using Super::Super;

private:
    void OnAdd() override;
};

}  // namespace halcyon
