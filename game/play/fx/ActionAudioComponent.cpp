/*
 * Makes an entity's walk heard in two ways. A skeleton event named WalkSoundEventName reaches
 * OnSkelEventEnter and plays the Walk sound through PlayAudio, while the start and end of a move
 * switch the WalkLoop sound on and off. Both take the sound's name from the slot of their type,
 * which RegisterEvent fills. The derived kinds fill the slots from their config rows or table; a
 * slot left empty stays silent, because AudioComponent refuses an empty name.
 */
#include "game/play/fx/ActionAudioComponent.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/SceneTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

void ActionAudioComponent::OnAdd() {
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>())
        display->EventOnSkelEventEnter.Add({this, &ActionAudioComponent::OnSkelEventEnter});
}

void ActionAudioComponent::OnSkelEventEnter(const std::string& eventName) {
    if (eventName == WalkSoundEventName) PlayAudio(EventAudioType::Walk);
}

void ActionAudioComponent::PlayAudio(EventAudioType type) {
    // The slots are timed apart, so one type does not hold back the other.
    Sound& sound = Of(type);
    const double now = Clock::RealTime();
    // A call exactly at the interval is still dropped: after a step at 10.0, one at 10.15 is
    // skipped and one at 10.25 plays. The first passes, as lastPlayed starts at the lowest double.
    // The time is noted before the AudioComponent is looked up, so a step that nobody hears counts
    // too.
    if (now <= sound.lastPlayed + SoundMinPlayInterval) return;
    sound.lastPlayed = now;
    if (auto* audio = FindComponent<AudioComponent>(FindEntity())) audio->PlaySound(sound.name);
}

void ActionAudioComponent::PlayLoopAudio(EventAudioType type) {
    // With an empty name no request is held, so a later start of a move can try again once a name
    // is registered.
    if (const GameEntity* entity = FindEntity()) Of(type).loop.Play(*entity, Of(type).name);
}

void MonsterActionAudioComponent::InitWithMonsterConfig(const FightObjectCVO* row) {
    // The row fills one slot of the two. With a loop the Walk slot is left as it was, so skeleton
    // events add no steps on top of it.
    if (row && !TableUtil::isEmptyString(row->runAudio))
        RegisterEvent(row->runAudioLoop ? EventAudioType::WalkLoop : EventAudioType::Walk, row->runAudio);
}

void NpcActionAudioComponent::InitWithDynamicObjectConfig(const DynamicObjectShowCVO* row) {
    if (row && !TableUtil::isEmptyString(row->NpcWalkAudio))
        RegisterEvent(EventAudioType::Walk, row->NpcWalkAudio);
}

void PlayerActionAudioComponent::OnAdd() {
    // The base subscribes to the skeleton event, so without this call no step would arrive. Other
    // players are subscribed too, but get no name here.
    Super::OnAdd();
    if (Entities().IsMaster(GetEntity()))
        RegisterEvent(EventAudioType::Walk, GetTable<RoleBaseCTable>().GetWalkAudio());
}

HALCYON_DESCRIBE(ActionAudioComponent) {
    using Self = ActionAudioComponent;
    type.Constructor<GameEntity&>()
        .Constant("WalkSoundEventName", WalkSoundEventName)
        .Constant("SoundMinPlayInterval", SoundMinPlayInterval)
        .Method("RegisterEvent", &Self::RegisterEvent)
        .Method("PlayAudio", &Self::PlayAudio)
        .Method("PlayLoopAudio", &Self::PlayLoopAudio)
        .Method("StopLoopAudio", &Self::StopLoopAudio)
        .Method("OnSkelEventEnter", &Self::OnSkelEventEnter);
}

HALCYON_DESCRIBE(MonsterActionAudioComponent) {
    type.Constructor<GameEntity&>().Extension(
        "InitWithMonsterConfig",
        [](MonsterActionAudioComponent& self, FightObjectCVO* row) { self.InitWithMonsterConfig(row); });
}

HALCYON_DESCRIBE(NpcActionAudioComponent) {
    type.Constructor<GameEntity&>().Extension("InitWithDynamicObjectConfig",
                                              [](NpcActionAudioComponent& self, DynamicObjectShowCVO* row) {
                                                  self.InitWithDynamicObjectConfig(row);
                                              });
}

HALCYON_DESCRIBE(PlayerActionAudioComponent) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
