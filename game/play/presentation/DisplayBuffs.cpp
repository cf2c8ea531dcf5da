#include "assets/facade/ResFacade.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/ActorStateComponent.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

static constexpr float kKnockedUpHeight = 2.5f;
static constexpr float kStealthAlpha = 0.3f;  // as friends see it

void DisplayComponent::OnEntityFreezeChange() {
    const BuffComponent* buffs = GetEntity().Get<BuffComponent>();
    const ActorStateComponent* states = GetEntity().Get<ActorStateComponent>();
    if (!buffs || !m_Actor || (states && states->IsDead())) return;
    buffs->isFreeze() ? m_Actor->PauseAnimation() : m_Actor->ContinueAnimation();
}

void DisplayComponent::OnEntityHitFlyChange() {
    if (const BuffComponent* buffs = GetEntity().Get<BuffComponent>())
        GetEntity().Get<MoveComponent>()->FlyToHeight(buffs->isHitFly() ? kKnockedUpHeight : 0);
}

void DisplayComponent::OnEntityVolumeChange() {
    const BuffComponent* buffs = GetEntity().Get<BuffComponent>();
    m_VolumeBigScale = buffs && buffs->GetVolumeBigBuffId() ? buffs->getBuffVolume() : 1;
    ApplyScale();
    updateVolumeAttackRange();
}

void DisplayComponent::OnEntityStealthChange() {
    const BuffComponent* buffs = GetEntity().Get<BuffComponent>();
    if (!buffs) return;
    const bool isHidden = buffs->isStealth() && !Entities().isFriendEntity(GetEntity());
    if (!isHidden) {
        m_Alpha = buffs->isStealth() ? kStealthAlpha : 1;
        UpdateAlpha();
    }
    if (isHidden || m_IsStealth) Vote(m_IsStealth, isHidden);
}

void DisplayComponent::OnEntityDarkChange() {
    const BuffComponent* buffs = GetEntity().Get<BuffComponent>();
    if (!buffs || m_HasEnded) return;
    if (!m_Darkness) {
        m_Darkness = ResFacade::LoadGameObjectByPath("UI/Prefab/battle/effect_blackScreen.prefab");
        if (!m_Darkness) return;
        if (const Ref<SceneObject> windows = XUIManager::GetRoot())
            m_Darkness->GetTransform()->SetParent(windows->GetTransform(), false);
        m_Darkness->GetTransform()->SetAsFirstSibling();  // beneath the windows
    }
    m_Darkness->SetActive(buffs->isBlackScreen());
}

}  // namespace halcyon
