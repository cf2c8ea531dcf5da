#include "game/play/entity/GameEntity.h"

#include "config/avatar/AvatarSkinData.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/Subjects.h"
#include "game/play/fx/AudioComponent.h"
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

GameEntity::GameEntity(EntitySeed seed)
    : AbstractEntity(seed.m_Id),
      m_MoveSubject(Make<MoveSubject>()),
      m_TriggerSubject(Make<TriggerSubject>()),
      m_PropSubject(Make<PropSubject>()),
      m_LoadSubject(Make<LoadSubject>()),
      m_BuffStatusSubject(Make<BuffStatusSubject>()),
      m_DisplaySubject(Make<DisplaySubject>()) {}

template <class Visit>
void GameEntity::ForEachHub(const Visit& visit) {
    visit(*m_TriggerSubject);
    visit(*m_LoadSubject);
    visit(*m_MoveSubject);
    visit(*m_PropSubject);
    visit(*m_BuffStatusSubject);
    visit(*m_DisplaySubject);
}

void GameEntity::Assemble(int entityType) {
    try {
        Add<MoveComponent>();
        Add<HPComponent>();
        Add<AOIComponent>();
        OnInitComponents();
        ForEachComponent([&](AbstractEntityComponent& component) {
            ForEachHub([&](auto& hub) { hub.AddObserver(component); });
        });
        ForEachComponent([](AbstractEntityComponent& component) { component.Add(); });
        OnInitEntity();
        ForEachComponent([](AbstractEntityComponent& component) { component.Start(); });
    } catch (...) {
        Release();
        throw;
    }
    m_EntityType = entityType;
}

void GameEntity::OnComponentsReleased() {
    ForEachHub([](auto& hub) { hub.Clear(); });
}

MoveSubject* GameEntity::getMoveSubject() const {
    return m_MoveSubject.Get();
}
TriggerSubject* GameEntity::getTriggerSubject() const {
    return m_TriggerSubject.Get();
}
PropSubject* GameEntity::getPropSubject() const {
    return m_PropSubject.Get();
}
LoadSubject* GameEntity::getLoadSubject() const {
    return m_LoadSubject.Get();
}
BuffStatusSubject* GameEntity::getBuffStatusSubject() const {
    return m_BuffStatusSubject.Get();
}
DisplaySubject* GameEntity::getDisplaySubject() const {
    return m_DisplaySubject.Get();
}

Vector3 GameEntity::GetDisplayPosition() const {
    return Get<MoveComponent>()->GetDisplayPosition();
}
Vector3 GameEntity::GetForward() const {
    return Get<MoveComponent>()->GetDisplayDirection();
}
Vector3 GameEntity::GetFightPosition() const {
    return GetDisplayPosition() +
           Vector3(0, 0, Need(Get<DisplayComponent>(), "the display for fightPosition").GetFightOffset());
}
Anchor& GameEntity::GetAnchor() const {
    return Get<MoveComponent>()->GetAnchor();
}
AvatarSkinData* GameEntity::GatAvatarSkinData() const {
    const DisplayComponent* display = Get<DisplayComponent>();
    return display ? display->GetAvatarSkinData() : nullptr;
}

void GameEntity::ChangeState(const std::string& name, const Value& parameter) {
    if (ActorStateComponent* states = Get<ActorStateComponent>()) states->ChangeState(name, parameter);
}

HALCYON_DESCRIBE(GameEntity) {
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
    type.Property("moveComponent", &GameEntity::Get<MoveComponent>);
    type.Property("hpComponent", &GameEntity::Get<HPComponent>);
    type.Property("aoiComponent", &GameEntity::Get<AOIComponent>);
    type.Property("stateComponent", &GameEntity::Get<ActorStateComponent>);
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
