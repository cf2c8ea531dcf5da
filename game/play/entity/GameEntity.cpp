#include "game/play/entity/GameEntity.h"

#include "config/avatar/AvatarSkinData.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/AutoPathComponent.h"
#include "game/play/entity/HPComponent.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/entity/RangeTriggerComponent.h"
#include "game/play/entity/Subjects.h"
#include "game/play/fx/AudioComponent.h"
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
        m_MoveComponent = Add<MoveComponent>(ComponentDefine::MoveComponent);
        m_HpComponent = Add<HPComponent>(ComponentDefine::HPComponent);
        m_AoiComponent = Add<AOIComponent>(ComponentDefine::AOIComponent);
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
    return m_MoveComponent->GetDisplayPosition();
}
Vector3 GameEntity::GetForward() const {
    return m_MoveComponent->GetDisplayDirection();
}
Vector3 GameEntity::GetFightPosition() const {
    return GetDisplayPosition() +
           Vector3(0, 0, Need(m_DisplayComponent, "the display for fightPosition").GetFightOffset());
}
AvatarSkinData* GameEntity::GatAvatarSkinData() const {
    return m_DisplayComponent ? m_DisplayComponent->GetAvatarSkinData() : nullptr;
}

void GameEntity::ChangeState(const std::string& name, const Value& parameter) {
    if (m_StateComponent) m_StateComponent->ChangeState(name, parameter);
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
    type.Property("moveComponent", &GameEntity::GetMoveComponent);
    type.Property("hpComponent", &GameEntity::GetHpComponent);
    type.Property("aoiComponent", &GameEntity::GetAoiComponent);
    type.Property("stateComponent", &GameEntity::GetStateComponent);
    type.Property("displayComponent", &GameEntity::GetDisplayComponent);
    type.Property("audioComponent", &GameEntity::GetAudioComponent);
    type.Property("skillComponent", &GameEntity::GetSkillComponent)
        .Property("buffComponent", &GameEntity::GetBuffComponent);
    type.Property("autoPathComponent", &GameEntity::GetAutoPathComponent);
    type.Property("titleComponent", &GameEntity::GetTitleComponent);
    type.Property("headUIComponent", &GameEntity::GetHeadUIComponent);
    type.Property("rangeTriggerComponent", &GameEntity::GetRangeTriggerComponent);
    type.Property("emotionComponent", &GameEntity::GetEmotionComponent);
}

}  // namespace halcyon
