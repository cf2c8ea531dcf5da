/*
 * Gives scene objects their model, idle animation and visibility from table rows. ChangeShowId
 * selects the row and LoadShowModel loads by the same id. CheckCondition follows one condition at
 * a time, whose answers reach the display through OnConditionChange, and the end of the display
 * unregisters it.
 */
#include "game/play/presentation/ObjectDisplayComponent.h"

#include <utility>

#include "config/ConfigFacade.h"
#include "config/avatar/AvatarSkinData.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/parts/NpcStateComponent.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/world/WorldManager.h"
#include "scripted/ConditionFacade.h"

namespace halcyon {

void ObjectDisplayComponent::OnAdd() {
    // Either may be absent, so each use tests for it.
    m_States = GetEntity().Get<NpcStateComponent>();
    m_Story = GetEntity().Get<PlotStateComponent>();
}

Ref<Transform> ObjectDisplayComponent::getRoot() const {
    return GetSceneRoot(SceneRoot::Npc);
}

bool ObjectDisplayComponent::ChangeShowId(int showId) {
    // The new id is stored in the same step that compares it. A released display returns before
    // that and keeps its old id.
    if (IsRelease() || std::exchange(m_ShowId, showId) == showId) return false;
    m_Row = GetTable<DynamicObjectShowCTable>().getByID(showId);
    return true;
}

void ObjectDisplayComponent::LoadShowModel(bool async) {
    if (m_ShowId != -1) LoadModel(ActorType::Npc, m_ShowId, async);
}

bool ObjectDisplayComponent::MayLoadLater() {
    return !WorldManager::GetInstance()->IsInTypeScene(WorldSceneType::Beginner);
}

void ObjectDisplayComponent::PlayDisappearEffect() {
    if (m_Row && !IsRelease()) PlayEffect(m_Row->ObjectDisappearEffect);
}

void ObjectDisplayComponent::SetRest(const std::string& animation) {
    m_Rest = animation;
    // GetIdleName ranks the story's loop above the rest, so that loop must end for the new rest to
    // be seen.
    if (m_Story) m_Story.Get()->EndLoop();
}

// A running change of state comes first: its empty name makes PlayLoop play nothing. After it come
// the story's loop, the rest and the usual idle.
std::string ObjectDisplayComponent::GetIdleName() const {
    if (m_States && m_States.Get()->IsChangeSatete()) return {};  // nothing may cut that short
    if (m_Story && !m_Story.Get()->GetLoopName().empty()) return m_Story.Get()->GetLoopName();
    return HasRest() ? m_Rest : Super::GetIdleName();
}

// ---- The condition ----

void ObjectDisplayComponent::CheckCondition() {
    const int id = IsRelease() ? 0 : GetEntity().GetStaticID();
    const SceneDynamicObjectCVO* object = id > 0 ? GetTable<SceneDynamicObjectCTable>().getByID(id) : nullptr;
    // No entity, no row or a condition of 0 or less all become 0, which stands for following none.
    const int condition = object && object->ShowCondition > 0 ? object->ShowCondition : 0;
    if (condition != m_Condition) {
        // The old condition must go before the new number is stored, because ForgetCondition
        // unregisters whatever m_Condition holds.
        ForgetCondition();
        m_Condition = condition;
        if (condition)
            ConditionFacade::RegisterCondition(condition, {this, &ObjectDisplayComponent::OnConditionChange});
    }
    // It may be in view already.
    if (const bool isFit = ConditionFacade::isFit(condition); isFit != m_IsConditionFit)
        OnConditionChange(isFit);
}

void ObjectDisplayComponent::OnConditionChange(bool isFit) {
    m_IsConditionFit = isFit;
    UpdateVisible();
}

void ObjectDisplayComponent::ForgetCondition() {
    // The number is set to 0 as it is read, so a repeated call unregisters nothing twice.
    if (const int condition = std::exchange(m_Condition, 0))
        ConditionFacade::UnRegisterCondition(condition, {this, &ObjectDisplayComponent::OnConditionChange});
}

HALCYON_DESCRIBE(ObjectDisplayComponent) {}

}  // namespace halcyon
