/*
 * Describes GameEntity to the type system: the names under which its values, subjects and
 * components can be reached. The names are plain strings, so renaming a member in C++ does not
 * change them, and whoever asks by name depends on their exact spelling. It stands apart from the
 * class because it needs the header of each component that it names, which the users of GameEntity
 * do not.
 */
#include "config/avatar/AvatarSkinData.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/Subjects.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/presentation/headup/TitleComponent.h"
#include "game/play/world/AOIComponent.h"

namespace halcyon {

HALCYON_DESCRIBE(GameEntity) {
    // BaseLevel is the one property here that is given both a getter and a setter.
    type.Factory(&MakeEntity<GameEntity>)
        .Implements<ICameraTarget>()
        .Property("BaseLevel", &GameEntity::GetBaseLevel, &GameEntity::SetBaseLevel)
        .Property("Name", &GameEntity::GetName)
        .Property("teamId", &GameEntity::teamId)
        .Property("forceId", &GameEntity::forceId)
        .Property("jobId", &GameEntity::jobId)
        .Property("IsBorn", &GameEntity::IsBorn)
        .Property("Type", &GameEntity::GetEntityType)
        .Property("MasterId", &GameEntity::GetMasterId)
        .Property("MasterName", &GameEntity::GetMasterName)
        .Property("StaticID", &GameEntity::GetStaticID)
        .Property("displayPosition", &GameEntity::GetDisplayPosition)
        .Property("forward", &GameEntity::GetForward)
        .Property("fightPosition", &GameEntity::GetFightPosition)
        .Method("GatAvatarSkinData", &GameEntity::GatAvatarSkinData)
        .Method("getMoveSubject", &GameEntity::getMoveSubject)
        .Method("getTriggerSubject", &GameEntity::getTriggerSubject)
        .Method("getPropSubject", &GameEntity::getPropSubject)
        .Method("getLoadSubject", &GameEntity::getLoadSubject)
        .Method("getBuffStatusSubject", &GameEntity::getBuffStatusSubject)
        .Method("getDisplaySubject", &GameEntity::getDisplaySubject);
    // Each component property is the matching Get of the entity, not a stored pointer, so it
    // answers for the entity as it is when read. Kinds of entity differ in what they add, so a
    // reader has to expect that a component is missing.
    type.Property("moveComponent", &GameEntity::Get<MoveComponent>);
    type.Property("hpComponent", &GameEntity::Get<HPComponent>);
    type.Property("aoiComponent", &GameEntity::Get<AOIComponent>);
    type.Property("stateComponent", &GameEntity::Get<ActorStateComponent>);
    // Asked for by the base type, which also covers the displays of characters and scene objects.
    type.Property("displayComponent", &GameEntity::Get<DisplayComponent>);
    type.Property("audioComponent", &GameEntity::Get<AudioComponent>);
    type.Property("skillComponent", &GameEntity::Get<ActorSkillComponent>)
        .Property("buffComponent", &GameEntity::Get<BuffComponent>);
    type.Property("autoPathComponent", &GameEntity::Get<AutoPathComponent>);
    type.Property("titleComponent", &GameEntity::Get<TitleComponent>);
    type.Property("headUIComponent", &GameEntity::Get<HeadUIComponent>);
    type.Property("rangeTriggerComponent", &GameEntity::Get<RangeTriggerComponent>);
    type.Property("emotionComponent", &GameEntity::Get<EmotionComponent>);
}

}  // namespace halcyon
