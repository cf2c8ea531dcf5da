/*
 * Declares, without defining them, the messages, table rows, components and entities that the
 * headers of game/play/ mention, and gives EntityId its type. Such a name is enough for a pointer,
 * a reference or a function's declaration; to reach a member, derive from the type or take its
 * size, the including file needs the full header.
 */
#pragma once

#include <cstdint>

#include "protocol/Protocol.h"

// The names that the headers of game/play/ use before their turn (see ARCHITECTURE.md).

namespace com::brindle::halcyon::api::scene {
// The namespace has to match that of the generated messages, since the same name declared
// elsewhere would be a different type.
class AOICreatureDetail;
class AOIMoveNotify;
class SkillElement;
class CastSkillNotify;
class SkillStage;
}  // namespace com::brindle::halcyon::api::scene
namespace com::brindle::halcyon::api::team {
class TeamFollowInfoResponse;
}

namespace halcyon {

using EntityId = std::uint64_t;

// config/ and game/stage/
struct DynamicObjectShowCVO;
// Rows are declared as struct and most other types as class. The keyword should agree with the
// definition: the language lets them differ, but compilers may warn, and some ABIs encode the
// keyword in linker names.
struct FightObjectCVO;
struct PetCVO;
struct SceneCVO;
struct SceneDynamicObjectCVO;
struct SkillAddShowCVO;
struct SkillElementCVO;
struct SkillElementLvCVO;
class Actor;
class PathSeeker;
class AvatarSkinData;

// entity/
class AbstractEntityComponent;
class GameEntity;
class BuffStatusSubject;
class DisplaySubject;
class LoadSubject;
class MoveSubject;
class PropSubject;
class TriggerSubject;
struct Anchor;

// fx/
class ActionAudioComponent;
class AudioComponent;
class XEffect;
class XLineEffect;
class XUIEffect;

// parts/
class ActorInteractableComponent;
class ActorStateComponent;
class AirwWallComponent;
class AutoPathComponent;
class BeingInteractedComponent;
class CollectionComponent;
class FollowComponent;
class HPComponent;
class InteractiveData;
class MasterMoveComponent;
class MountComponent;
class MoveComponent;
class NpcStateComponent;
class ObstacleWallComponent;
class PlotStateComponent;
class RangeTriggerComponent;
class RideComponent;
class VehicleComponent;

// presentation/
class DialogBubbleComponent;
class DisplayComponent;
class EmotionComponent;
class HeadUIComponent;
class SpecialEffectComponent;
class TitleComponent;

// battle/
class ActorSkillComponent;
class BuffComponent;
class BuffEffect;
class BuffEntity;
class CapturePetComponent;
class LockTargetComponent;
class SkillIndicatorComponent;

// world/
class AOIComponent;
class AOIGrid;
class AutoPathModule;
class BaseScene;
class GridContainer;
class InteractiveModule;
class SortedEntityList;
class WorldManager;

// kinds/
class CollectionEntity;
class DynamicEntity;
class FightPetEntity;
class MercenaryEntity;
class MonsterEntity;
class PlotDynamicEntity;
class RoleEntity;

}  // namespace halcyon
