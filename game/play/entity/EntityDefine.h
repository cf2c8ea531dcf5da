#pragma once

#include "engine/object/Type.h"

namespace halcyon {

// The names and numbers by which code, scripts and the server speak of entities.
// clang-format off

#define HALCYON_COMPONENT_KEYS(X) \
    X(MoveComponent) X(HPComponent) X(AOIComponent) X(AutoPathComponent) X(DisplayComponent) \
    X(BuffComponent) X(AIComponent) X(FollowMasterComponent) X(ActorStateComponent) X(RideComponent) \
    X(MountComponent) X(BattleComponent) X(TitleComponent) X(ActorSkillComponent) \
    X(SkillIndicatorComponent) X(RangeTriggerComponent) X(LockTargetComponent) X(MasterMoveComponent) \
    X(CoverDetectorComponent) X(ActorInteractableComponent) X(DynamicInteractableComponent) \
    X(BeingInteractedComponent) X(DialogBubbleComponent) X(HeadUIComponent) X(LocationComponent) \
    X(PlotStateComponent) X(VehicleComponent) X(AirwWallComponent) X(CollectionComponent) \
    X(ObstacleWallComponent) X(NpcStateComponent) X(EmotionComponent) X(ActionAudioComponent) \
    X(BuildingEditComponent) X(BuildingStateComponent) X(HomeBuildingUIComponent) \
    X(HomeBuildingInteractableComponent) X(BuildingPetComponent) X(YardBuildingUIComponent) \
    X(YardBuildingStateComponent) X(YardBuildingInteractableComponent) X(SpecialEffectComponent) \
    X(CapturePetComponent)

#define HALCYON_ENTITY_STATES(X) \
    X(CastState) X(ChannelState) X(SingState) X(FillState) X(EmptyState) X(DeadState) X(InteractState) \
    X(BeingInteractedState) X(IdleState) X(FishingState) X(BuffAnimationState) X(BuildingBuildState) \
    X(PetIdleState) X(PetStandbyState) X(PetWorkingState) X(PetInteractState)

#define HALCYON_ITEM(name) name,

/// A role among an entity's components, which the kinds fill with different classes.
struct ComponentKey {
    const char* name = "";
    std::size_t place = 0;  ///< in every entity; 0 for none
    constexpr operator std::string_view() const { return name; }
};

struct ComponentPlace {
    enum : std::size_t { None, HALCYON_COMPONENT_KEYS(HALCYON_ITEM) AudioComponent, Count };
};

#define HALCYON_OWN_KEY(name) static constexpr ComponentKey name{#name, ComponentPlace::name};
#define HALCYON_OWN_NAME(name) static constexpr const char* name = #name;

struct ComponentDefine {
    HALCYON_PLAIN(ComponentDefine)
    HALCYON_COMPONENT_KEYS(HALCYON_OWN_KEY)
    /// Scripts spell it so too.
    static constexpr ComponentKey AudioComponent{"AudioComponenet", ComponentPlace::AudioComponent};
    static constexpr ComponentKey FollowComponent = FollowMasterComponent;  ///< by the name of its class
};

struct EntityStateName {
    HALCYON_PLAIN(EntityStateName)
    HALCYON_ENTITY_STATES(HALCYON_OWN_NAME)
};

#undef HALCYON_ITEM
#undef HALCYON_OWN_KEY
#undef HALCYON_OWN_NAME

// clang-format on

}  // namespace halcyon
