/*
 * Turns calls from scripts and game code into calls on the components of an entity or on the
 * modules of the world. An operation first finds its entity, by pointer, by id or as the own
 * player, and then the component that does the work. NeedEntity and NeedMaster raise an Error
 * where there is none, while FindComponent yields null and lets the caller skip the work. The
 * class holds no state of its own: what lasts lies in the components, the modules, WorldManager
 * and GameInputManager. The description at the end makes the operations known to scripts, with
 * defaults for some last arguments.
 */
#include "game/play/parts/EntityAPI.h"

#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "framework/text/OptionalText.h"
#include "game/play/entity/EntityModule.h"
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
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/presentation/headup/NpcTitles.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/GameInputManager.h"
#include "game/play/world/IHome.h"
#include "game/play/world/TakeHotBalloon.h"
#include "game/play/world/WorldManager.h"
#include "game/stage/camera/CameraManager.h"
#include "game/stage/settings/SettingFacade.h"

namespace halcyon {

namespace {

// The operation's name goes into the text, as in "EntityAPI.StopMove needs an entity", so a script
// error points at the call that was made. The reference it returns lets callers go straight on to
// a component.
GameEntity& NeedEntity(GameEntity* entity, const char* operation) {
    if (!entity) throw Error(std::string("EntityAPI.") + operation + " needs an entity");
    return *entity;
}

}  // namespace

// ---- Who is who -------------------------------------------------------------------------------------------

GameEntity* EntityAPI::GetMaster() {
    return Entities().GetMaster();
}

// A master of another kind gives null here, though GetMaster still returns it. Operations that
// need MasterMoveComponent or AutoPathComponent therefore go through this one.
PlayerRoleEntity* EntityAPI::FindOwnPlayer() {
    GameEntity* master = GetMaster();
    return master ? master->As<PlayerRoleEntity>() : nullptr;
}

// Raises in two cases: there is no master, or it is not a PlayerRoleEntity.
PlayerRoleEntity& EntityAPI::NeedMaster(const char* operation) {
    PlayerRoleEntity* master = FindOwnPlayer();
    if (!master) throw Error(std::string("EntityAPI.") + operation + " needs the own player");
    return *master;
}

GameEntity* EntityAPI::GetEntity(EntityId id) {
    return Entities().GetEntity(id);
}

// The number is tried as an entity id first, so an entity with that id hides a dynamic NPC with
// the same static id. The result is null if neither is found.
GameEntity* EntityAPI::GetNpcByStaticId(int id) {
    GameEntity* entity = GetEntity(EntityId(id));
    return entity ? entity : Entities().GetDynamicNpc(id);
}

bool EntityAPI::IsMaster(GameEntity* entity) {
    return entity && IsMaster(entity->GetId());
}
bool EntityAPI::IsMaster(EntityId id) {
    return Entities().IsMaster(id);
}

bool EntityAPI::IsShowEffectBySetting(GameEntity* owner) {
    // Anything that is no role, and the own player, shows its effects whatever the setting. Other
    // roles and a null owner fall through to the setting.
    if (owner && (!owner->As<RoleEntity>() || IsMaster(owner))) return true;
    return SettingFacade::Get<&SettingModule::OtherPlayerEffectState>();
}

bool EntityAPI::IsInteractState() {
    return NeedMaster("IsInteractState").Get<ActorStateComponent>()->IsInteractState();
}

void EntityAPI::CloseUpRevert() {
    CameraManager::GetInstance()->CloseUpRevert();
}

// ---- The own player's movement ----------------------------------------------------------------------------

void EntityAPI::MasterStartMove(Vector3 moveDirection, bool isJoyStickControl) {
    // Called only for its Error, which then bears the name of this operation and not that of one
    // called further down.
    NeedMaster("MasterStartMove");
    // Steering by hand ends the following of a leader, but only while the joystick is allowed; a
    // blocked joystick leaves it alone. It ends before the first step is taken.
    if (isJoyStickControl && GetJoyStickControlAllowed()) NeedModule<AutoPathModule>().StopFollow();
    MasterMove(moveDirection, isJoyStickControl);
}

bool EntityAPI::MasterMove(Vector3 moveDirection, bool isJoyStickControl) {
    return NeedMaster("MasterMove").Get<MasterMoveComponent>()->Steer(moveDirection, isJoyStickControl);
}

void EntityAPI::MasterStopMove(bool isJoyStickControl) {
    // The walk goes on while CanInterrupt says no, so letting go of the joystick does not break
    // off a pursuit that has just begun. Without an own player nothing happens.
    if (const PlayerRoleEntity* master = FindOwnPlayer();
        master && master->Get<AutoPathComponent>()->CanInterrupt())
        master->Get<MasterMoveComponent>()->StopMove(isJoyStickControl);
}

// Unlike MasterStopMove this does not ask CanInterrupt, so it halts a protected pursuit as well.
void EntityAPI::HoldMaster() {
    if (const PlayerRoleEntity* master = FindOwnPlayer()) master->Get<MasterMoveComponent>()->StopMove(false);
}

void EntityAPI::MasterForbidMove() {
    // The ban comes first and the halt second. The ban needs just a master of whatever kind,
    // whereas HoldMaster acts only on a PlayerRoleEntity.
    if (const GameEntity* master = GetMaster()) master->Get<MoveComponent>()->ForbidMove();
    HoldMaster();
}

void EntityAPI::MasterResumeMove() {
    if (const GameEntity* master = GetMaster()) master->Get<MoveComponent>()->ResumeMove();
}

void EntityAPI::ForbidOperation(bool value) {
    // The flag for input is set in both cases. True also ends the present walk, and false goes on
    // to MasterResumeMove.
    GameInputManager::GetInstance()->ForbidOperation = value;
    value ? HoldMaster() : MasterResumeMove();
}

bool EntityAPI::IsJoyStickControl() {
    return NeedMaster("IsJoyStickControl").Get<MoveComponent>()->IsJoyStickControl();
}
void EntityAPI::SetJoyStickControlAllowed(bool allowed) {
    NeedMaster("SetJoyStickControlAllowed").Get<MasterMoveComponent>()->SetJoyStickControlAllowed(allowed);
}
bool EntityAPI::GetJoyStickControlAllowed() {
    return NeedMaster("GetJoyStickControlAllowed").Get<MasterMoveComponent>()->IsJoyStickControlAllowed();
}

// ---- Anybody's movement -----------------------------------------------------------------------------------

bool EntityAPI::CanMove(GameEntity* entity) {
    return NeedEntity(entity, "CanMove").Get<MoveComponent>()->IsFree();
}

bool EntityAPI::StartMove(GameEntity* entity, Vector3 moveDirection) {
    // The inner check makes the Error name StartMove; CanMove alone would name itself. After this
    // line the entity is known to be there, and false means that its MoveComponent is not free.
    if (!CanMove(&NeedEntity(entity, "StartMove"))) return false;
    entity->Get<MoveComponent>()->MoveRelative(moveDirection);
    return true;
}

void EntityAPI::StopMove(GameEntity* entity) {
    NeedEntity(entity, "StopMove").Get<MoveComponent>()->StopMove();
}

void EntityAPI::MoveToPosition(EntityId id, Vector3 target) {
    // An id without an entity raises the Error, since GetEntity then hands null to NeedEntity.
    NeedEntity(GetEntity(id), "MoveToPosition").Get<MoveComponent>()->MoveToTargetPosition(target);
}

// ---- Paths ------------------------------------------------------------------------------------------------

void EntityAPI::AutoPathToTarget(GameEntity* entity, Vector3 target, AutoPathCallback callback,
                                 bool callInterrupt) {
    // The tag -1 is below 1 and so stands for those that the map allows. If the entity or its
    // component is missing, the callback is dropped without being called, so a caller must not
    // wait for it.
    if (auto* path = FindComponent<AutoPathComponent>(entity))
        path->AutoPath(target, -1, std::move(callback), callInterrupt);
}

void EntityAPI::MasterAutoPathToTarget(Vector3 target, AutoPathCallback callback, bool callInterrupt) {
    AutoPathToTarget(GetMaster(), target, std::move(callback), callInterrupt);
}

void EntityAPI::StopAutoMove(GameEntity* entity, bool callInterrupt) {
    // Works for whichever entity is given and does not ask CanInterrupt; StopAutoPath below is the
    // gentler one for the own player.
    if (auto* path = FindComponent<AutoPathComponent>(entity)) path->StopAutoPath(callInterrupt);
}

void EntityAPI::StopAutoPath(bool callInterrupt) {
    AutoPathComponent& path = *NeedMaster("StopAutoPath").Get<AutoPathComponent>();
    // In the first moments of a pursuit the request has no effect: the walk goes on and no
    // interrupt is reported.
    if (path.CanInterrupt()) path.StopAutoPath(callInterrupt);
}

void EntityAPI::AutoMove(Vector3 position, int lineId, AutoPathCallback callback) {
    // Without a scene group the present one is meant, and the journey is otherwise the same as in
    // the longer form.
    AutoMove(WorldManager::GetInstance()->GetSceneGroupId(), position, lineId, std::move(callback));
}

void EntityAPI::AutoMove(int sceneGroupId, Vector3 position, int lineId, AutoPathCallback callback) {
    AutoPathModule& paths = NeedModule<AutoPathModule>();
    // The following of a leader has to end before the new search, or two sources would steer the
    // own player. AutoMoveToBuilding keeps the same order.
    paths.StopFollow();
    paths.SearchPath(sceneGroupId, position, lineId, std::move(callback), true);
}

void EntityAPI::PlayTakeHotBalloon(EntityId balloonId, Callback<void()> callback) {
    GameEntity* balloon = GetEntity(balloonId);
    // Without the balloon the callback runs at once, inside this call, so a script that waits for
    // the ride still goes on.
    balloon ? TakeHotBalloon::TakeOnBalloon(*balloon, std::move(callback)) : callback();
}

// ---- Looks ----

void EntityAPI::PlayAnimationWeak(GameEntity* entity, const std::string& name, bool isLoop, float mixDuration,
                                  float startPosition, Callback<void()> callback) {
    auto* display = FindComponent<DisplayComponent>(entity);
    // An empty name plays nothing, and its callback is then not called either.
    if (display && !TableUtil::isEmptyString(name))
        display->PlayAnimationWeak({name, isLoop, mixDuration, startPosition, 1, std::move(callback)});
}

Ptr<XEffect> EntityAPI::PlayEffect(GameEntity* entity, const std::string& path, bool autoDestroy) {
    // Tested before the effect is created, so no effect is left over that hangs on nothing.
    if (!entity) return nullptr;
    const Ptr<XEffect> effect = EffectResFacade::CreateEffectAsync(path, autoDestroy);
    // Creation is asynchronous, yet the effect object is there at once and can be attached and
    // returned right away.
    effect->hangEffect(entity->Get<DisplayComponent>());
    return effect;
}

void EntityAPI::ChangeFaceToEntity(GameEntity* entity, EntityId toEntityId) {
    auto* display = FindComponent<DisplayComponent>(entity);
    // A display that was found proves that the entity is not null, which makes its use in the next
    // line valid. The direction runs from the entity to the other: from (1, 0, 1) to (4, 0, 5) it
    // is (3, 0, 4).
    if (const GameEntity* other = GetEntity(toEntityId); display && other)
        display->ChangeFaceTo(other->GetDisplayPosition() - entity->GetDisplayPosition());
}

// ---- The buildings of the home ----------------------------------------------------------------------------

void EntityAPI::AutoMoveToBuilding(int sceneGroupId, int buildingId, AutoPathCallback callback) {
    AutoPathModule& paths = NeedModule<AutoPathModule>();
    paths.StopFollow();
    // Chosen by the building's id instead of a position and a line; the search takes it from
    // there.
    paths.SearchPath(sceneGroupId, buildingId, std::move(callback), true);
}

void EntityAPI::ChangeFaceToBuilding(GameEntity* entity, EntityId buildingUid) {
    auto* display = FindComponent<DisplayComponent>(entity);
    // There may be no home at all, and a home may not know the building; in both cases the entity
    // keeps its direction.
    if (!display || !IHome::Get()) return;
    if (const auto center = IHome::Get()->FindBuildingCenter(buildingUid))
        display->ChangeFaceTo(*center - entity->GetDisplayPosition());
}

void EntityAPI::CloseUpToBuilding(EntityId buildingUid) {
    constexpr float kViewSize = 4, kSeconds = 0.3f;
    const Vector3 aside(2, 0, 1);  // leaves room for a window
    // A missing home and an unknown building both end as an empty optional, so one test covers
    // them. A center at (10, 0, 5) puts the camera's aim at (12, 0, 6).
    if (const auto center = IHome::Get() ? IHome::Get()->FindBuildingCenter(buildingUid) : std::nullopt)
        CameraManager::GetInstance()->CloseUp(*center + aside, kViewSize, kSeconds);
}

// ---- The world --------------------------------------------------------------------------------------------

bool EntityAPI::ShowDeathIconUI() {
    using enum WorldSceneType;
    const Ref<WorldManager> world = WorldManager::GetInstance();
    // One match among the three scene types is enough to hide the icon.
    return !world->IsInTypeScene(EndlessTower) && !world->IsInTypeScene(Dungeon) &&
           !world->IsInTypeScene(DungeonBoss);
}

void EntityAPI::SetCapturePetState(bool enable) {
    // The flag lives in WorldManager, so whoever reads it there sees the same value as
    // IsCapturePetState.
    WorldManager::GetInstance()->IsCapturePetState = enable;
}

bool EntityAPI::IsCapturePetState() {
    return WorldManager::GetInstance()->IsCapturePetState;
}

// ---- Faces, and what floats over heads --------------------------------------------------------------------

void EntityAPI::PlayEmotion(EntityId id, int emoteId, float delayTime, float lastTime) {
    if (auto* emotion = FindComponent<EmotionComponent>(id))
        emotion->playEmotion(emoteId, delayTime, lastTime);
}

void EntityAPI::ShowHeadUI(GameEntity* entity, int type, const std::string& path) {
    // The number is cast as it stands, so callers must pass a value of HeadTopIconType. Hiding
    // takes the same type that was used for showing.
    if (auto* icons = FindComponent<HeadUIComponent>(entity))
        icons->AddHeadTopIcon(HeadTopIconType(type), path);
}
void EntityAPI::HideHeadUI(GameEntity* entity, int type) {
    if (auto* icons = FindComponent<HeadUIComponent>(entity)) icons->RemoveHeadTopIcon(HeadTopIconType(type));
}

void EntityAPI::ShowSpecialEffect(GameEntity* entity, int type, const std::string& path) {
    if (auto* effects = FindComponent<SpecialEffectComponent>(entity))
        effects->AddSpecialEffect(ESpecialEffectType(type), path);
}
void EntityAPI::HideSocialEffect(GameEntity* entity, int type) {
    // Undoes ShowSpecialEffect, despite the different name: both work on the
    // SpecialEffectComponent with the same type.
    if (auto* effects = FindComponent<SpecialEffectComponent>(entity))
        effects->RemoveSpecialEffect(ESpecialEffectType(type));
}

void EntityAPI::ShowBubble(EntityId id, int textBoxType, const std::string& content, float duration,
                           const std::string& title, bool showNext, int flowSpeed) {
    if (auto* bubble = FindComponent<DialogBubbleComponent>(id))
        bubble->ShowTextBubble(textBoxType, content, duration, title, showNext, flowSpeed);
}
void EntityAPI::HideBubble(EntityId id) {
    if (auto* bubble = FindComponent<DialogBubbleComponent>(id)) bubble->HideBubble();
}
bool EntityAPI::IsBubbleOutput(EntityId id) {
    const auto* bubble = FindComponent<DialogBubbleComponent>(id);
    // An entity without a bubble counts as having finished its output, so a script that polls this
    // does not wait for ever.
    return bubble && bubble->IsOutput();
}
void EntityAPI::EndBubbleOutput(EntityId id) {
    if (auto* bubble = FindComponent<DialogBubbleComponent>(id)) bubble->ForceEndOutput();
}

// ---- Scene objects ----------------------------------------------------------------------------------------

VehicleComponent* EntityAPI::GetRideVehicleComponent() {
    const auto* ride = NeedMaster("GetRideVehicleComponent").Get<RideComponent>();
    const GameEntity* vehicle = ride ? ride->GetVechicle() : nullptr;
    // FindComponent accepts null, so an own player without a RideComponent, or one who sits in
    // nothing, gives null. Only a missing own player raises.
    return FindComponent<VehicleComponent>(vehicle);
}

void EntityAPI::SetNpcState(int staticId, int state) {
    if (auto* states = FindComponent<NpcStateComponent>(GetNpcByStaticId(staticId))) states->SetState(state);
}
int EntityAPI::GetNpcState(int staticId) {
    const GameEntity* npc = GetNpcByStaticId(staticId);
    // Two kinds of absence differ here: no object gives -1, while an object without an
    // NpcStateComponent raises an Error. SetNpcState passes over both in silence.
    return npc ? Need(npc->Get<NpcStateComponent>(), "the states of the object for EntityAPI.GetNpcState")
                     .GetState()
               : -1;
}

int EntityAPI::GetPlotState(EntityId id) {
    const auto* story = FindComponent<PlotStateComponent>(id);
    // Here -1 covers both a missing entity and one without a PlotStateComponent.
    return story ? story->GetState() : -1;
}

void EntityAPI::ChangeFavourLevel(EntityId id, int level) {
    if (auto* title = FindComponent<NpcTitleComponent>(id)) title->SetFavorabilityLevel(level);
}
int EntityAPI::GetFavourLevel(EntityId id) {
    const GameEntity* npc = GetEntity(id);
    // As in GetNpcState, an object of another kind raises an Error; a missing one gives 0, not -1.
    return npc ? Need(npc->Get<NpcTitleComponent>(), "the title of the object for EntityAPI.GetFavourLevel")
                     .GetFavourBilityLevel()
               : 0;
}

bool EntityAPI::IsCanNpcCollect(EntityId id) {
    const auto* collection = FindComponent<CollectionComponent>(id);
    // False also for things that cannot be collected from at all.
    return collection && collection->CanCollect();
}

// Names with two forms need Overload, since the address alone would be ambiguous. The values after
// a method stand for its last parameters: the four of PlayAnimationWeak are isLoop, mixDuration,
// startPosition and callback. When a parameter is added or moved, these values have to follow.
// GetEntity takes an optional id, so that a call with none gives null. FindOwnPlayer and
// HoldMaster are not listed and stay with the C++ side.
HALCYON_DESCRIBE(EntityAPI) {
    using Self = EntityAPI;
    type.Constructor<>()
        .Method("IsMaster", Overload<GameEntity*>(&Self::IsMaster))
        .Method("IsMaster", Overload<EntityId>(&Self::IsMaster))
        .Method("AutoMoveToBuilding", &Self::AutoMoveToBuilding)
        .Method("ChangeFaceToBuilding", &Self::ChangeFaceToBuilding)
        .Method("CloseUpToBuilding", &Self::CloseUpToBuilding)
        .Method("GetMaster", &Self::GetMaster)
        .Method("GetEntity", [](std::optional<EntityId> id) { return id ? GetEntity(*id) : nullptr; })
        .Method("GetNpcByStaticId", &Self::GetNpcByStaticId)
        .Method("IsShowEffectBySetting", &Self::IsShowEffectBySetting)
        .Method("CloseUpRevert", &Self::CloseUpRevert)
        .Method("IsInteractState", &Self::IsInteractState)
        .Method("GetRideVehicleComponent", &Self::GetRideVehicleComponent)
        .Method("PlayEmotion", &Self::PlayEmotion)
        .Method("ShowHeadUI", &Self::ShowHeadUI)
        .Method("HideHeadUI", &Self::HideHeadUI)
        .Method("ShowSpecialEffect", &Self::ShowSpecialEffect)
        .Method("HideSocialEffect", &Self::HideSocialEffect)
        .Method(
            "ShowBubble",
            [](EntityId id, int box, const std::string& content, float duration, OptionalText title,
               bool showNext, int flowSpeed) {
                ShowBubble(id, box, content, duration, std::string(title), showNext, flowSpeed);
            },
            "", false, 0)
        .Method("HideBubble", &Self::HideBubble)
        .Method("IsBubbleOutput", &Self::IsBubbleOutput)
        .Method("EndBubbleOutput", &Self::EndBubbleOutput)
        .Method("SetNpcState", &Self::SetNpcState)
        .Method("GetNpcState", &Self::GetNpcState)
        .Method("GetPlotState", &Self::GetPlotState)
        .Method("ChangeFavourLevel", &Self::ChangeFavourLevel)
        .Method("GetFavourLevel", &Self::GetFavourLevel)
        .Method("IsCanNpcCollect", &Self::IsCanNpcCollect)
        .Method("ShowDeathIconUI", &Self::ShowDeathIconUI)
        .Method("SetCapturePetState", &Self::SetCapturePetState)
        .Method("IsCapturePetState", &Self::IsCapturePetState)
        .Method("MasterStartMove", &Self::MasterStartMove)
        .Method("MasterMove", &Self::MasterMove)
        .Method("MasterStopMove", &Self::MasterStopMove)
        .Method("MasterForbidMove", &Self::MasterForbidMove)
        .Method("MasterResumeMove", &Self::MasterResumeMove)
        .Method("ForbidOperation", &Self::ForbidOperation)
        .Method("IsJoyStickControl", &Self::IsJoyStickControl)
        .Method("SetJoyStickControlAllowed", &Self::SetJoyStickControlAllowed)
        .Method("GetJoyStickControlAllowed", &Self::GetJoyStickControlAllowed)
        .Method("PlayAnimationWeak", &Self::PlayAnimationWeak, false, 0.0f, 0.0f, nullptr)
        .Method("PlayEffect", &Self::PlayEffect)
        .Method("ChangeFaceToEntity", &Self::ChangeFaceToEntity)
        .Method("CanMove", &Self::CanMove)
        .Method("StartMove", &Self::StartMove)
        .Method("StopMove", &Self::StopMove)
        .Method("MoveToPosition", &Self::MoveToPosition)
        .Method("AutoPathToTarget", &Self::AutoPathToTarget)
        .Method("MasterAutoPathToTarget", &Self::MasterAutoPathToTarget)
        .Method("AutoMove", Overload<Vector3, int, AutoPathCallback>(&Self::AutoMove), nullptr)
        .Method("AutoMove", Overload<int, Vector3, int, AutoPathCallback>(&Self::AutoMove), nullptr)
        .Method("PlayTakeHotBalloon", &Self::PlayTakeHotBalloon)
        .Method("StopAutoMove", &Self::StopAutoMove)
        .Method("StopAutoPath", &Self::StopAutoPath);
}

}  // namespace halcyon
