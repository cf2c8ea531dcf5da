#pragma once

#include <unordered_map>
#include <vector>

#include "framework/modules/ModuleManager.h"
#include "game/play/entity/GameEntity.h"
#include "online/GameBaseModule.h"

namespace halcyon {

/// Owns the entities of the scene and ticks them, the own player ("master") first.
///
/// Entities may come and go at any moment. A walk sees the list that it started with, less those that were
/// released meanwhile.
class EntityModule final : public GameBaseModule {
    HALCYON_CLASS(EntityModule, GameBaseModule)
public:
    static constexpr const char* kModuleName = "ActorModule";
    using EntityList = std::vector<Ptr<GameEntity>>;
    using Action = Callback<void(GameEntity*)>;

    EntityModule();
    ~EntityModule() override;

    void AddEntity(GameEntity& entity);  ///< an id that is taken is an Error
    void RemoveEntity(EntityId id);      ///< releases it
    void RemoveAllActor();

    bool ContainsEntity(EntityId id) const { return m_EntityMap.contains(id); }
    GameEntity* GetEntity(EntityId id) const;
    GameEntity* GetDynamicNpc(int staticId) const;  ///< the latest of those that the server shows
    GameEntity* GetNpcByStaticId(int id) const;     ///< the entity of that id, else the object of that row
    /// For a look only: a walk that may reach hooks or scripts goes through ForEach.
    const EntityList& GetEntityList() const { return m_Ticked->entities; }
    const EntityList& GetMyPetList() const { return m_MyPetList; }

    void SetMasterId(EntityId id) { m_MasterId = id; }
    EntityId GetMasterId() const { return m_MasterId; }
    bool IsMaster(EntityId id) const { return id == m_MasterId; }
    bool IsMaster(const GameEntity& entity) const { return IsMaster(entity.GetId()); }
    /// The own player, a PlayerRoleEntity, while he is in the scene. Between two scenes there is none.
    GameEntity* GetMaster();
    /// Once removed he is still the answer, until the next one enters or the scene is left. This is what
    /// scripts know as GetMaster.
    GameEntity* GetLastMaster();

    bool isFriendEntity(GameEntity& entity);
    bool needShowStealthEffect(GameEntity& entity);  ///< false for a stealthed one that is no friend

    void Tick(float deltaTime);  ///< an entity's exception is logged, and the others go on
    void ForEach(const Action& action);
    void ForEachInAOI(const Action& action);  ///< those in view, also the ones that are not registered
    GridContainer* GetGridContainer() const;

private:
    struct Ticked final : Counted {
        EntityList entities;
    };
    EntityList& ChangeList();
    bool IsMyPet(GameEntity& entity) const;

    std::unordered_map<EntityId, GameEntity*> m_EntityMap;
    Ptr<Ticked> m_Ticked;  // a running walk holds it too; a change then goes into a copy
    EntityList m_MyPetList;
    Ptr<GameEntity> m_Master;
    EntityId m_MasterId = 1;
    const Ptr<SortedEntityList> m_SortedEntityList;
    const Ptr<GridContainer> m_GridContainer;
};

/// The game's registry; an Error before the modules are made.
EntityModule& Entities();

/// A global event that tells of the own player alone.
void RaiseForMaster(const GameEntity& entity, int event, const Value& argument = {});

/// That component of an entity, if there is either.
template <class Component>
Component* FindComponent(const GameEntity* entity) {
    return entity ? entity->Get<Component>() : nullptr;
}
template <class Component>
Component* FindComponent(EntityId id) {
    return FindComponent<Component>(Entities().GetEntity(id));
}

}  // namespace halcyon
