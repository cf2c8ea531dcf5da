/*
 * Binds to scripts a flat set of functions over entities, the own player and his journeys, the
 * camera and the buildings of the home. The functions mostly find an entity and pass the call on
 * to the component, module or manager that does the work; nothing is kept here between calls.
 * Walks within a scene go through WalkTo and journeys across the world through TravelTo, which
 * first ends the following of a leader. What a script forbids or switches on stays so until
 * something takes it back, so such calls come in pairs.
 */
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/text/OptionalText.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/CollectionComponent.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/NpcStateComponent.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/presentation/headup/NpcTitles.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/IHome.h"
#include "game/play/world/TakeHotBalloon.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

/// The entities as scripts drive them; code asks the registry and the components. "Master" is the own player.
///
/// Without the entity, or the component, an operation does nothing and a question has a plain answer. Those
/// that cannot, because they need one, raise an Error that names them.
class EntityAPI {
    HALCYON_PLAIN(EntityAPI)
};

namespace {

// The operation is the name that scripts call, so the message reads, for instance,
// "EntityAPI.CanMove needs an entity".
GameEntity& NeedEntity(GameEntity* entity, const char* operation) {
    if (!entity) throw Error(std::string("EntityAPI.") + operation + " needs an entity");
    return *entity;
}

// The last master counts only if he is a PlayerRoleEntity. Functions that use the
// MasterMoveComponent come through here; ResumeMove and ForbidMove take a master of any kind.
GameEntity* FindPlayer() {
    GameEntity* master = Entities().GetLastMaster();
    return master && master->As<PlayerRoleEntity>() ? master : nullptr;
}
GameEntity& NeedPlayer(const char* operation) {
    GameEntity* player = FindPlayer();
    if (!player) throw Error(std::string("EntityAPI.") + operation + " needs the own player");
    return *player;
}

void HoldPlayer() {
    if (const GameEntity* player = FindPlayer()) player->Get<MasterMoveComponent>()->StopMove(false);
}
void ResumeMove() {
    if (const GameEntity* master = Entities().GetLastMaster()) master->Get<MoveComponent>()->ResumeMove();
}

// An entity that is null or has no AutoPathComponent does not walk, and the callback is then
// dropped without a call.
void WalkTo(GameEntity* entity, Vector3 target, AutoPathCallback callback, bool callInterrupt) {
    if (auto* path = FindComponent<AutoPathComponent>(entity))
        path->AutoPath(target, -1, std::move(callback), callInterrupt);
}

/// A journey in place of the following of a leader.
template <class... Goal>
void TravelTo(int sceneGroupId, AutoPathCallback callback, Goal... goal) {
    // Following is a standing order that makes errands of its own, and one of those would replace
    // this journey; so it must end before the search begins.
    AutoPathModule& paths = NeedModule<AutoPathModule>();
    paths.StopFollow();
    // The goal chooses the overload: a position and a line, or the id of a building. The last
    // argument lets the errand that is replaced hear of its interruption.
    paths.SearchPath(sceneGroupId, goal..., std::move(callback), true);
}

// Empty without a home as well as for a building that it does not know; Face and CloseUpToBuilding
// then do nothing.
std::optional<Vector3> FindBuilding(EntityId uid) {
    return IHome::Get() ? IHome::Get()->FindBuildingCenter(uid) : std::nullopt;
}

void Face(GameEntity* entity, std::optional<Vector3> place) {
    // The display takes a direction, not a place: from (2, 0, 3) to a place at (5, 0, 3) it is (3,
    // 0, 0).
    if (auto* display = FindComponent<DisplayComponent>(entity); display && place)
        display->ChangeFaceTo(*place - entity->GetDisplayPosition());
}

}  // namespace

HALCYON_DESCRIBE(EntityAPI) {
    type.Constructor<>();

    // ---- Who is who ----

    type.Method("GetMaster", [] { return Entities().GetLastMaster(); })
        .Method("GetEntity",
                [](std::optional<EntityId> id) { return id ? Entities().GetEntity(*id) : nullptr; })
        .Method("GetNpcByStaticId", [](int id) { return Entities().GetNpcByStaticId(id); })
        .Method("IsMaster", [](GameEntity* entity) { return entity && Entities().IsMaster(*entity); })
        .Method("IsMaster", [](EntityId id) { return Entities().IsMaster(id); })
        .Method("IsShowEffectBySetting", &ShowsEffectsOf);

    // ---- The own player's movement ----

    type.Method("MasterStartMove", [](Vector3 direction, bool isJoyStickControl) {
        // Raises an Error without the own player, as MasterMove does; MasterStopMove is quiet
        // then, and may be called when he is already gone.
        NeedPlayer("MasterStartMove").Get<MasterMoveComponent>()->BeginSteering(direction, isJoyStickControl);
    });
    type.Method("MasterMove", [](Vector3 direction, bool isJoyStickControl) {
        return NeedPlayer("MasterMove").Get<MasterMoveComponent>()->Steer(direction, isJoyStickControl);
    });
    type.Method("MasterStopMove", [](bool isJoyStickControl) {
        if (const GameEntity* player = FindPlayer())
            player->Get<MasterMoveComponent>()->RequestStop(isJoyStickControl);
    });
    type.Method("MasterForbidMove", [] {
        // Forbidding reaches a master of any kind, while the stop that follows is only for a
        // PlayerRoleEntity. MasterResumeMove takes the ban back.
        if (const GameEntity* master = Entities().GetLastMaster()) master->Get<MoveComponent>()->ForbidMove();
        HoldPlayer();
    });
    type.Method("MasterResumeMove", &ResumeMove);
    // Touches and movement.
    type.Method("ForbidOperation", [](bool value) {
        // The flag for touches follows the value either way. With true the player is stopped, but
        // ForbidMove is not called. With false the same function runs as for MasterResumeMove, so
        // this also ends a MasterForbidMove.
        GameInputManager::GetInstance()->ForbidOperation = value;
        value ? HoldPlayer() : ResumeMove();
    });
    type.Method("IsJoyStickControl",
                [] { return NeedPlayer("IsJoyStickControl").Get<MoveComponent>()->IsJoyStickControl(); });
    type.Method("SetJoyStickControlAllowed", [](bool allowed) {
        const GameEntity& player = NeedPlayer("SetJoyStickControlAllowed");
        player.Get<MasterMoveComponent>()->SetJoyStickControlAllowed(allowed);
    });
    type.Method("GetJoyStickControlAllowed", [] {
        return NeedPlayer("GetJoyStickControlAllowed").Get<MasterMoveComponent>()->IsJoyStickControlAllowed();
    });

    // ---- Anybody's ----

    type.Method("CanMove", [](GameEntity* entity) {
        return NeedEntity(entity, "CanMove").Get<MoveComponent>()->IsFree();
    });
    type.Method("StartMove", [](GameEntity* entity, Vector3 direction) {
        MoveComponent& move = *NeedEntity(entity, "StartMove").Get<MoveComponent>();
        // Read before the move, which may change it. The answer tells the script whether the
        // entity has set out; one that is not free is left as it is.
        const bool isFree = move.IsFree();
        if (isFree) move.MoveRelative(direction);
        return isFree;
    });
    type.Method("StopMove",
                [](GameEntity* entity) { NeedEntity(entity, "StopMove").Get<MoveComponent>()->StopMove(); });
    // In a straight line.
    type.Method("MoveToPosition", [](EntityId id, Vector3 target) {
        // An unknown id raises an Error here, while ChangeFaceToEntity passes over it.
        GameEntity& entity = NeedEntity(Entities().GetEntity(id), "MoveToPosition");
        entity.Get<MoveComponent>()->MoveToTargetPosition(target);
    });
    type.Method("ChangeFaceToEntity", [](GameEntity* entity, EntityId toEntityId) {
        // The place is taken once: the entity does not go on turning when the other one moves.
        if (const GameEntity* other = Entities().GetEntity(toEntityId))
            Face(entity, other->GetDisplayPosition());
    });

    // ---- Paths within a scene as in AutoPathComponent.h, and the own player's journeys ----

    type.Method("AutoPathToTarget", &WalkTo);
    type.Method("MasterAutoPathToTarget", [](Vector3 target, AutoPathCallback callback, bool callInterrupt) {
        // Without a master WalkTo gets null and does nothing.
        WalkTo(Entities().GetLastMaster(), target, std::move(callback), callInterrupt);
    });
    type.Method("StopAutoMove", [](GameEntity* entity, bool callInterrupt) {
        // Stops the path of whichever entity is given, without asking CanInterrupt as StopAutoPath
        // does.
        if (auto* path = FindComponent<AutoPathComponent>(entity)) path->StopAutoPath(callInterrupt);
    });
    // The own player's, across scenes too.
    type.Method("StopAutoPath", [](bool callInterrupt) {
        AutoPathComponent& path = *NeedPlayer("StopAutoPath").Get<AutoPathComponent>();
        // A path that may not be interrupted now goes on, and the script is not told.
        if (path.CanInterrupt()) path.StopAutoPath(callInterrupt);
    });
    // The scene group is read when the script calls, so the goal lies in the group that is current
    // at that moment.
    const auto move = [](Vector3 position, int lineId, AutoPathCallback callback) {
        TravelTo(WorldManager::GetInstance()->GetSceneGroupId(), std::move(callback), position, lineId);
    };
    const auto moveAcross = [](int sceneGroupId, Vector3 position, int lineId, AutoPathCallback callback) {
        TravelTo(sceneGroupId, std::move(callback), position, lineId);
    };
    // One name for two forms: with a scene group in front the journey may lead to another group,
    // without it the present one is meant. The callback may be left out.
    type.Method("AutoMove", move, nullptr).Method("AutoMove", moveAcross, nullptr);
    type.Method("PlayTakeHotBalloon", [](EntityId balloonId, Callback<void()> callback) {
        GameEntity* balloon = Entities().GetEntity(balloonId);
        // If the balloon is gone the callback is called at once, so that a script that waits for
        // the ride's end goes on.
        balloon ? TakeHotBalloon::TakeOnBalloon(*balloon, std::move(callback)) : callback();
    });

    // ---- Looks ----

    const auto play = [](GameEntity* entity, const std::string& name, bool isLoop, float mixDuration,
                         float startPosition, Callback<void()> callback) {
        auto* display = FindComponent<DisplayComponent>(entity);
        // With no display or an empty name nothing is played, and the callback is not called
        // either.
        if (display && !TableUtil::isEmptyString(name))
            display->PlayAnimationWeak({name, isLoop, mixDuration, startPosition, 1, std::move(callback)});
    };
    // The values at the end stand for isLoop, mixDuration, startPosition and callback, in this
    // order, when a script leaves them out.
    type.Method("PlayAnimationWeak", play, false, 0.0f, 0.0f, nullptr);
    type.Method("PlayEffect", [](GameEntity* entity, const std::string& path, bool autoDestroy) {
        // The script gets the effect itself, or null without an entity.
        return entity ? EffectResFacade::CreateEffectOn(*entity, path, autoDestroy) : nullptr;
    });
    type.Method("PlayEmotion", [](EntityId id, int emoteId, float delayTime, float lastTime) {
        if (auto* emotion = FindComponent<EmotionComponent>(id))
            emotion->playEmotion(emoteId, delayTime, lastTime);
    });

    // ---- What floats over heads; the kinds are those of HeadUIComponent.h ----

    type.Method("ShowDeathIconUI", &DeadState::HasIcon);
    // The kind comes as a plain number and is cast as it is, so scripts must pass a value of
    // HeadTopIconType. HideHeadUI takes the same number to remove the icon.
    type.Method("ShowHeadUI", [](GameEntity* entity, int kind, const std::string& path) {
        if (auto* icons = FindComponent<HeadUIComponent>(entity))
            icons->AddHeadTopIcon(HeadTopIconType(kind), path);
    });
    type.Method("HideHeadUI", [](GameEntity* entity, int kind) {
        if (auto* icons = FindComponent<HeadUIComponent>(entity))
            icons->RemoveHeadTopIcon(HeadTopIconType(kind));
    });
    type.Method("ShowSpecialEffect", [](GameEntity* entity, int kind, const std::string& path) {
        if (auto* effects = FindComponent<SpecialEffectComponent>(entity))
            effects->AddSpecialEffect(ESpecialEffectType(kind), path);
    });
    // The counterpart of ShowSpecialEffect in spite of its name: it removes the effect of that
    // kind from the same component.
    type.Method("HideSocialEffect", [](GameEntity* entity, int kind) {
        if (auto* effects = FindComponent<SpecialEffectComponent>(entity))
            effects->RemoveSpecialEffect(ESpecialEffectType(kind));
    });
    const auto say = [](EntityId id, int textBoxType, const std::string& content, float duration,
                        OptionalText title, bool showNext, int flowSpeed) {
        if (auto* bubble = FindComponent<DialogBubbleComponent>(id))
            bubble->ShowTextBubble(textBoxType, content, duration, std::string(title), showNext, flowSpeed);
    };
    // Title, showNext and flowSpeed may be left out; the duration has no default and must be
    // given.
    type.Method("ShowBubble", say, "", false, 0);
    type.Method("HideBubble", [](EntityId id) {
        if (auto* bubble = FindComponent<DialogBubbleComponent>(id)) bubble->HideBubble();
    });
    // False also for an entity that is unknown or has no bubbles, so a script that waits for the
    // end of the output does not wait on it.
    type.Method("IsBubbleOutput", [](EntityId id) {
        const auto* bubble = FindComponent<DialogBubbleComponent>(id);
        return bubble && bubble->IsOutput();
    });
    type.Method("EndBubbleOutput", [](EntityId id) {
        if (auto* bubble = FindComponent<DialogBubbleComponent>(id)) bubble->ForceEndOutput();
    });

    // ---- Scene objects ----

    type.Method("SetNpcState", [](int staticId, int state) {
        // Takes the static id, not the EntityId that most functions here use. An object that is
        // not there, or has no states, is passed over.
        if (auto* states = FindComponent<NpcStateComponent>(Entities().GetNpcByStaticId(staticId)))
            states->SetState(state);
    });
    // This and GetFavourLevel raise an Error for an entity that is there, but of another kind.
    type.Method("GetNpcState", [](int staticId) {
        const GameEntity* npc = Entities().GetNpcByStaticId(staticId);
        if (!npc) return -1;
        return Need(npc->Get<NpcStateComponent>(), "the states of the object for EntityAPI.GetNpcState")
            .GetState();
    });
    type.Method("GetPlotState", [](EntityId id) {
        // Here -1 stands for an unknown entity and for one without the component alike;
        // GetNpcState gives it only for the first.
        const auto* story = FindComponent<PlotStateComponent>(id);
        return story ? story->GetState() : -1;
    });
    type.Method("ChangeFavourLevel", [](EntityId id, int level) {
        if (auto* title = FindComponent<NpcTitleComponent>(id)) title->SetFavorabilityLevel(level);
    });
    type.Method("GetFavourLevel", [](EntityId id) {
        const GameEntity* npc = Entities().GetEntity(id);
        // An entity that is not there has level 0, not the -1 of the two state functions, so a
        // script cannot tell it from a real level 0.
        if (!npc) return 0;
        return Need(npc->Get<NpcTitleComponent>(), "the title of the object for EntityAPI.GetFavourLevel")
            .GetFavourBilityLevel();
    });
    type.Method("IsCanNpcCollect", [](EntityId id) {
        const auto* collection = FindComponent<CollectionComponent>(id);
        return collection && collection->CanCollect();
    });
    // Of what the own player sits in.
    type.Method("GetRideVehicleComponent", [] {
        const auto* ride = NeedPlayer("GetRideVehicleComponent").Get<RideComponent>();
        // Null if the player has no RideComponent, sits in nothing, or sits in something without a
        // VehicleComponent. Only the lack of the own player is an Error.
        return FindComponent<VehicleComponent>(ride ? ride->GetVechicle() : nullptr);
    });

    // ---- The buildings of the home ----

    type.Method("AutoMoveToBuilding", [](int sceneGroupId, int buildingId, AutoPathCallback callback) {
        // The id is that of a kind of building, and the nearest one is the goal.
        // ChangeFaceToBuilding and CloseUpToBuilding take the uid of a single building instead.
        TravelTo(sceneGroupId, std::move(callback), buildingId);
    });
    type.Method("ChangeFaceToBuilding",
                [](GameEntity* entity, EntityId buildingUid) { Face(entity, FindBuilding(buildingUid)); });
    type.Method("CloseUpToBuilding", [](EntityId buildingUid) {
        constexpr float kViewSize = 4, kSeconds = 0.3f;
        const Vector3 aside(2, 0, 1);  // leaves room for a window
        // The camera aims beside the building: for a centre at (10, 0, 5) at (12, 0, 6), which
        // leaves the building to the west and south of the middle. For an unknown building the
        // view does not change.
        if (const auto center = FindBuilding(buildingUid))
            CameraManager::GetInstance()->CloseUp(*center + aside, kViewSize, kSeconds);
    });
    // Nothing here calls this by itself, so a script that has used CloseUpToBuilding must do it.
    type.Method("CloseUpRevert", [] { CameraManager::GetInstance()->CloseUpRevert(); });

    // ---- The rest ----

    type.Method("IsInteractState",
                [] { return NeedPlayer("IsInteractState").Get<ActorStateComponent>()->IsInteractState(); });
    // The flag lives in the WorldManager and so outlasts the script's call; a script that sets it
    // must also clear it.
    type.Method("SetCapturePetState",
                [](bool enable) { WorldManager::GetInstance()->IsCapturePetState = enable; });
    type.Method("IsCapturePetState", [] { return WorldManager::GetInstance()->IsCapturePetState; });
}

}  // namespace halcyon
