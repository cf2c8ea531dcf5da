/*
 * Registers the scene's entities by id and runs the walks over them. AddEntity hands a newcomer on
 * to the tick list, the sorted list, the pet list and the grid view as its type asks, and
 * RemoveEntity releases an entity before it takes it out. The map holds bare pointers while the
 * tick list holds counted handles, so both must change together. Changes to the tick list go
 * through ChangeList, which leaves the list of a running walk untouched. The master is recognised
 * by m_MasterId, on entry or by a later lookup.
 */
#include "game/play/world/EntityModule.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/kinds/FightPetEntity.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/kinds/ServerObjects.h"
#include "game/play/world/GridContainer.h"
#include "game/play/world/SortedEntityList.h"

namespace halcyon {

namespace {

constexpr float kCellSize = 8;

// Limits GetDynamicNpc to these types; another entity with the same static id is passed over.
bool IsFoundByRow(GameEntity& entity) {
    return entity.As<CollectionEntity>() || entity.As<BuildingNpcEntity>() ||
           entity.As<CommonStateNPCEntity>();
}

// Writes the handle on failure too, so a caller's earlier value is replaced by null.
bool TryGetEntity(EntityModule& registry, EntityId id, Ptr<GameEntity>* entity) {
    *entity = registry.GetEntity(id);
    return bool(*entity);
}

}  // namespace

EntityModule& Entities() {
    return Need(Module<EntityModule>().Get(), "the module of the entities");
}

// Goes by id and not by m_Master, so it also works for a player who is no longer registered.
void RaiseForMaster(const GameEntity& entity, int event, const Value& argument) {
    if (Entities().IsMaster(entity)) GlobalEventListener::DispatchEvent(event, argument);
}

EntityModule::EntityModule()
    : m_Ticked(Make<Ticked>()),
      m_SortedEntityList(Make<SortedEntityList>()),
      m_GridContainer(Make<GridContainer>(kCellSize)) {}
EntityModule::~EntityModule() = default;

// ---- Coming and going -------------------------------------------------------------------------------------

void EntityModule::AddEntity(GameEntity& entity) {
    // Comes before any other change, so a taken id throws with all lists as they were.
    if (!m_EntityMap.emplace(entity.GetId(), &entity).second)
        throw Error("There is an entity " + std::to_string(entity.GetId()) + " already");
    EntityList& list = ChangeList();
    if (entity.As<PlayerRoleEntity>()) {
        list.insert(list.begin(), &entity);
        // Another player role empties the cache; GetLastMaster then looks the master up by id
        // again.
        m_Master = IsMaster(entity) ? &entity : nullptr;
        m_GridContainer->LookFrom(entity);
    } else {
        list.push_back(&entity);
    }
    if (entity.GetEntityType() != GameEntityType::CollectionEntity) m_SortedEntityList->AddEntity(entity);
    // Decided once, on entry: a pet whose master id changes later is not moved in or out of this
    // list.
    if (IsMyPet(entity)) m_MyPetList.push_back(&entity);
}

void EntityModule::RemoveEntity(EntityId id) {
    // The handle keeps the entity alive to the end, as the tick list may hold the last other one.
    const Ptr<GameEntity> entity = GetEntity(id);
    if (!entity) return;
    // Runs while the entity is still registered, so the hooks can find it by its id.
    entity->Release();
    // Had a hook put a new entity under the same id, going on would erase the newcomer from the
    // map.
    if (entity != GetEntity(id)) return;  // a hook of the release was quicker
    m_EntityMap.erase(id);
    std::erase(ChangeList(), entity);
    m_SortedEntityList->RemoveEntity(*entity);
    std::erase(m_MyPetList, entity);
}

void EntityModule::RemoveAllActor() {
    Ptr<Ticked> walk;
    // The handle in walk makes ChangeList copy on any change, so a different m_Ticked shows that a
    // hook has altered the list. Without a change one pass is enough; after one, the new list is
    // walked whole, and Release may reach an entity twice.
    while (walk != m_Ticked) {  // again for those that the hooks have added
        walk = m_Ticked;
        for (const Ptr<GameEntity>& entity : walk->entities)
            entity->Release();
    }
    m_EntityMap.clear();
    // A fresh list instead of a cleared one, since a Tick or ForEach further up may still be
    // walking the old one.
    m_Ticked = Make<Ticked>();
    m_MyPetList.clear();
    m_SortedEntityList->RemoveAll();
    m_Master = nullptr;
}

// Copies on write. With one holder the list is changed in place; with a walk as second holder the
// change goes into a copy. If a walk runs over 3 entities and one is added, the copy has 4 and the
// walk still sees 3. A second addition finds the copy with one holder and changes it directly.
EntityModule::EntityList& EntityModule::ChangeList() {
    if (m_Ticked->GetHolderCount() > 1) {
        Ptr<Ticked> copy = Make<Ticked>();
        copy->entities = m_Ticked->entities;
        m_Ticked = std::move(copy);
    }
    return m_Ticked->entities;
}

// ---- Questions --------------------------------------------------------------------------------------------

GameEntity* EntityModule::GetEntity(EntityId id) const {
    const auto found = m_EntityMap.find(id);
    return found == m_EntityMap.end() ? nullptr : found->second;
}

GameEntity* EntityModule::GetDynamicNpc(int staticId) const {
    const EntityList& all = GetEntityList();
    // Searches from the back, where newcomers are appended: with matches at positions 2 and 5, the
    // one at 5 is the answer.
    const auto found = std::find_if(all.rbegin(), all.rend(), [&](const Ptr<GameEntity>& entity) {
        return entity->GetStaticID() == staticId && IsFoundByRow(*entity);
    });
    return found == all.rend() ? nullptr : found->Get();
}

// An entity id wins over a static id of the same number.
GameEntity* EntityModule::GetNpcByStaticId(int id) const {
    GameEntity* entity = GetEntity(EntityId(id));
    return entity ? entity : GetDynamicNpc(id);
}

GameEntity* EntityModule::GetMaster() {
    GameEntity* master = GetLastMaster();
    // The cached handle may be of a released player, and the lookup by id can find an entity of
    // another type, hence both checks.
    return master && !master->IsRelease() && master->As<PlayerRoleEntity>() ? master : nullptr;
}

GameEntity* EntityModule::GetLastMaster() {
    if (!m_Master) m_Master = GetEntity(m_MasterId);
    return m_Master.Get();
}

bool EntityModule::IsMyPet(GameEntity& entity) const {
    return entity.As<FightPetEntity>() && IsMaster(entity.GetMasterId());
}

bool EntityModule::isFriendEntity(GameEntity& entity) {
    return IsMaster(entity) || FightUtil::IsFriendlyForces(entity);
}

bool EntityModule::needShowStealthEffect(GameEntity& entity) {
    const BuffComponent* buffs = entity.Get<BuffComponent>();
    // The order matters: an entity without the component counts as visible, and only a stealthed
    // one is tested for friendship.
    return !buffs || !buffs->isStealth() || isFriendEntity(entity);
}

// ---- Walks ------------------------------------------------------------------------------------------------

void EntityModule::Tick(float deltaTime) {
    // Holding the list here is what makes ChangeList copy; entities added during the walk first
    // tick in the next one.
    const Ptr<Ticked> walk = m_Ticked;
    for (const Ptr<GameEntity>& entity : walk->entities)
        XLogger::Guard([&] { entity->Tick(deltaTime); });
    m_SortedEntityList->Tick();
}

void EntityModule::ForEach(const Action& action) {
    const Ptr<Ticked> walk = m_Ticked;
    // Asked just before each call, so an action can release entities further on and they are
    // skipped. An exception from the action ends the walk.
    for (const Ptr<GameEntity>& entity : walk->entities)
        if (!entity->IsRelease()) action(entity.Get());
}

// Both lists are copies, so an action may move entities between cells. One that moves into a cell
// not yet read can be met twice.
void EntityModule::ForEachInAOI(const Action& action) {
    for (const Ptr<AOIGrid>& cell : m_GridContainer->GetAOIGrids())
        for (const Ptr<GameEntity>& entity : cell->GetEntities())
            if (!entity->IsRelease()) action(entity.Get());
}

GridContainer* EntityModule::GetGridContainer() const {
    return m_GridContainer.Get();
}

HALCYON_DESCRIBE(EntityModule) {
    type.Extension("TryGetEntity", &TryGetEntity)
        .Method("IsMaster", Overload<EntityId>(&EntityModule::IsMaster))
        .Method("IsMaster", Overload<const GameEntity&>(&EntityModule::IsMaster))
        .Method("AddEntity", &EntityModule::AddEntity)
        .Method("RemoveEntity", &EntityModule::RemoveEntity)
        .Method("RemoveAllActor", &EntityModule::RemoveAllActor)
        .Method("ContainsEntity", &EntityModule::ContainsEntity)
        .Method("GetEntity", &EntityModule::GetEntity)
        .Method("GetDynamicNpc", &EntityModule::GetDynamicNpc)
        .Method("GetEntityList", &EntityModule::GetEntityList)
        .Method("GetMyPetList", &EntityModule::GetMyPetList)
        .Method("SetMasterId", &EntityModule::SetMasterId)
        .Method("GetMaster", &EntityModule::GetLastMaster)
        .Method("isFriendEntity", &EntityModule::isFriendEntity)
        .Method("needShowStealthEffect", &EntityModule::needShowStealthEffect)
        .Method("Tick", &EntityModule::Tick)
        .Property("gridContainer", &EntityModule::GetGridContainer)
        .Method("ForEachInAOI", &EntityModule::ForEachInAOI)
        .Method("ForEach", &EntityModule::ForEach);
}

}  // namespace halcyon
