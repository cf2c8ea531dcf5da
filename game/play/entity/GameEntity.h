#pragma once

#include <string>

#include "framework/modules/Need.h"
#include "game/play/entity/AbstractEntity.h"
#include "game/play/entity/EntityDefine.h"
#include "game/stage/camera/ICameraTarget.h"

namespace halcyon {

/// What an entity is constructed from. Only MakeEntity (kinds/MakeEntity.h) has one to give.
class EntitySeed {
    friend class EntityMaker;
    friend class GameEntity;
    explicit EntitySeed(EntityId id) : m_Id(id) {}
    EntityId m_Id;
};

/// Whatever stands in a scene. Each has a MoveComponent, an HPComponent and an AOIComponent. The kinds
/// (kinds/) differ in their other components and in how they fill them:
///
///     class TrapGameEntity final : public GameEntity {
///         HALCYON_CLASS(TrapGameEntity, GameEntity)
///     public:
///         static const int kEntityType;        // its GameEntityType
///         using Super::Super;                  // described with type.Factory(&MakeEntity<TrapGameEntity>)
///     protected:
///         void OnInitComponents() override { Add<AudioComponent>(); }
class GameEntity : public AbstractEntity, public ICameraTarget {
    HALCYON_CLASS(GameEntity, AbstractEntity)
public:
    static constexpr int kEntityType = 0;
    explicit GameEntity(EntitySeed seed);

    /// Itself when it is of that kind, or of one below it.
    template <class Kind>
    Kind* As() {
        return GetType().IsA(TypeOf<Kind>()) ? static_cast<Kind*>(this) : nullptr;
    }
    int GetEntityType() const { return m_EntityType; }  ///< a GameEntityType; 0 while it is being made

    virtual std::string GetName() const { return m_Name; }
    int GetBaseLevel() const { return m_BaseLevel; }
    void SetBaseLevel(int level) { m_BaseLevel = level; }
    EntityId GetMasterId() const { return m_MasterId; }  ///< whom it belongs to; 0 for nobody
    const std::string& GetMasterName() const { return m_MasterName; }
    int GetStaticID() const { return m_StaticId; }  ///< the key of its row

    Vector3 GetDisplayPosition() const override;
    Vector3 GetForward() const override;
    Vector3 GetFightPosition() const;  ///< where bullets aim; an Error without a display
    Anchor& GetAnchor() const;
    AvatarSkinData* GatAvatarSkinData() const;

    MoveSubject* getMoveSubject() const;
    TriggerSubject* getTriggerSubject() const;
    PropSubject* getPropSubject() const;
    LoadSubject* getLoadSubject() const;
    BuffStatusSubject* getBuffStatusSubject() const;
    DisplaySubject* getDisplaySubject() const;

    /// Of its ActorStateComponent; nothing happens without one.
    void ChangeState(const std::string& name, const Value& parameter = {});

    /// The player has tapped its model. False leaves that to the usual way, by which it is selected.
    virtual bool OnTapped() { return false; }

    std::int64_t teamId = 0;
    std::int64_t forceId = 0;  ///< those of one force are friends
    int jobId = 0;
    bool IsBorn = false;  ///< has come into the world just now, not only into view

protected:
    virtual void OnInitComponents() {}  ///< the kind adds its own, in the order in which they shall tick
    virtual void OnInitEntity() {}      ///< between the components' OnAdd and their OnStart

    template <class Component>
    Component* Add() {
        return static_cast<Component*>(AddComponent(Component::kKey, *Make<Component>(*this)));
    }

    std::string m_Name, m_MasterName;
    EntityId m_MasterId = 0;
    int m_BaseLevel = 0;
    int m_StaticId = 0;

private:
    friend class EntityMaker;
    void JoinHubs(AbstractEntityComponent& component);
    void OnComponentsReleased() final;
    template <class Visit>
    void ForEachHub(const Visit& visit);

    Ptr<MoveSubject> m_MoveSubject;
    Ptr<TriggerSubject> m_TriggerSubject;
    Ptr<PropSubject> m_PropSubject;
    Ptr<LoadSubject> m_LoadSubject;
    Ptr<BuffStatusSubject> m_BuffStatusSubject;
    Ptr<DisplaySubject> m_DisplaySubject;
};

}  // namespace halcyon
