/*
 * Holds what the kinds of scene entities share: it owns six hubs, through which its components
 * hear of events, and answers questions about place, looks and state by asking the component in
 * charge. The constructor makes the hubs and nothing here replaces them, so the getters return
 * plain pointers that are good while the entity lives.
 */
#include "game/play/entity/GameEntity.h"

#include "game/play/entity/BaseParts.h"
#include "game/play/entity/Subjects.h"

namespace halcyon {

GameEntity::GameEntity(EntitySeed seed)
    : AbstractEntity(seed.m_Id),
      m_MoveSubject(Make<MoveSubject>()),
      m_TriggerSubject(Make<TriggerSubject>()),
      m_PropSubject(Make<PropSubject>()),
      m_LoadSubject(Make<LoadSubject>()),
      m_BuffStatusSubject(Make<BuffStatusSubject>()),
      m_DisplaySubject(Make<DisplaySubject>()) {}

// The hubs differ in type, so visit has to be generic. A new hub must be listed here, or no
// component joins it and it is not emptied.
template <class Visit>
void GameEntity::ForEachHub(const Visit& visit) {
    visit(*m_TriggerSubject);
    visit(*m_LoadSubject);
    visit(*m_MoveSubject);
    visit(*m_PropSubject);
    visit(*m_BuffStatusSubject);
    visit(*m_DisplaySubject);
}

// Every hub is offered the component and picks by a cast, so one component may land in several
// hubs or in none.
void GameEntity::JoinHubs(AbstractEntityComponent& component) {
    ForEachHub([&](auto& hub) { hub.AddObserver(component); });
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

// Needs a PlacePart, as GetForward and GetAnchor do; there is no fallback.
Vector3 GameEntity::GetDisplayPosition() const {
    return Get<PlacePart>()->GetDisplayPosition();
}
Vector3 GameEntity::GetForward() const {
    return Get<PlacePart>()->GetDisplayDirection();
}
Vector3 GameEntity::GetFightPosition() const {
    // The offset runs along z, within the ground plane: (3, 0, 5) with an offset of 1.5 gives (3,
    // 0, 6.5).
    return GetDisplayPosition() +
           Vector3(0, 0, Need(Get<FigurePart>(), "the display for fightPosition").GetFightOffset());
}
Anchor& GameEntity::GetAnchor() const {
    return Get<PlacePart>()->GetAnchor();
}
AvatarSkinData* GameEntity::GatAvatarSkinData() const {
    const FigurePart* figure = Get<FigurePart>();
    return figure ? figure->GetAvatarSkinData() : nullptr;
}

void GameEntity::ChangeState(const std::string& name, const Value& parameter) {
    if (StatePart* states = Get<StatePart>()) states->ChangeState(name, parameter);
}

}  // namespace halcyon
