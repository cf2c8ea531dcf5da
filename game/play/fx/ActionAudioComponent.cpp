#include "game/play/fx/ActionAudioComponent.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/SceneTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

void ActionAudioComponent::OnAdd() {
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>())
        display->EventOnSkelEventEnter.Add({this, &ActionAudioComponent::OnSkelEventEnter});
}

void ActionAudioComponent::OnRelease() {
    if (DisplayComponent* display = FindEntity() ? GetEntity().Get<DisplayComponent>() : nullptr)
        display->EventOnSkelEventEnter.Remove({this, &ActionAudioComponent::OnSkelEventEnter});
}

void ActionAudioComponent::OnSkelEventEnter(const std::string& eventName) {
    if (eventName == WalkSoundEventName) PlayAudio(EventAudioType::Walk);
}

AudioComponent* ActionAudioComponent::FindAudio() const {
    return FindEntity() ? GetEntity().Get<AudioComponent>() : nullptr;
}

int ActionAudioComponent::Play(const Sound& sound, bool loop) {
    AudioComponent* audio = FindAudio();
    return audio ? audio->PlaySound(sound.name, loop) : -1;
}

void ActionAudioComponent::PlayAudio(EventAudioType type) {
    Sound& sound = Of(type);
    const double now = Clock::RealTime();
    if (TableUtil::isEmptyString(sound.name) || now <= sound.lastPlayed + SoundMinPlayInterval) return;
    sound.lastPlayed = now;
    Play(sound, false);
}

void ActionAudioComponent::PlayLoopAudio(EventAudioType type) {
    Sound& sound = Of(type);
    if (sound.loop == -1 && !TableUtil::isEmptyString(sound.name)) sound.loop = Play(sound, true);
}

void ActionAudioComponent::StopLoopAudio(EventAudioType type) {
    const int loop = std::exchange(Of(type).loop, -1);
    if (AudioComponent* audio = FindAudio(); audio && loop != -1) audio->StopSound(loop);
}

void MonsterActionAudioComponent::InitWithMonsterConfig(const FightObjectCVO* row) {
    if (row && !TableUtil::isEmptyString(row->runAudio))
        RegisterEvent(row->runAudioLoop ? EventAudioType::WalkLoop : EventAudioType::Walk, row->runAudio);
}

void NpcActionAudioComponent::InitWithDynamicObjectConfig(const DynamicObjectShowCVO* row) {
    if (row && !TableUtil::isEmptyString(row->NpcWalkAudio))
        RegisterEvent(EventAudioType::Walk, row->NpcWalkAudio);
}

void PlayerActionAudioComponent::OnAdd() {
    Super::OnAdd();
    if (EntityAPI::IsMaster(&GetEntity()))
        RegisterEvent(EventAudioType::Walk, GetTable<RoleBaseCTable>().GetWalkAudio());
}

HALCYON_DESCRIBE(ActionAudioComponent) {
    using Self = ActionAudioComponent;
    type.Constructor<GameEntity&>()
        .Method("RegisterEvent", &Self::RegisterEvent)
        .Method("PlayAudio", &Self::PlayAudio)
        .Method("PlayLoopAudio", &Self::PlayLoopAudio)
        .Method("StopLoopAudio", &Self::StopLoopAudio)
        .Method("OnSkelEventEnter", &Self::OnSkelEventEnter);
}

HALCYON_DESCRIBE(MonsterActionAudioComponent) {
    type.Constructor<GameEntity&>().Extension(
        "InitWithMonsterConfig",
        +[](MonsterActionAudioComponent& self, FightObjectCVO* row) { self.InitWithMonsterConfig(row); });
}

HALCYON_DESCRIBE(NpcActionAudioComponent) {
    type.Constructor<GameEntity&>().Extension(
        "InitWithDynamicObjectConfig", +[](NpcActionAudioComponent& self, DynamicObjectShowCVO* row) {
            self.InitWithDynamicObjectConfig(row);
        });
}

HALCYON_DESCRIBE(PlayerActionAudioComponent) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
