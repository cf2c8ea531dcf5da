/*
 * Turns the state of an entity's buffs into what is seen: size, freezing, transparency, picture,
 * height and a darkened screen. The buff component is looked up and read anew on each call, as the
 * change notices carry no values of their own.
 */
#include "assets/facade/ResFacade.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

static constexpr float kKnockedUpHeight = 2.5f;
static constexpr float kStealthAlpha = 0.3f;  // as friends see it

/// Shared by all who spread it; it goes with the last of them.
class Darkness final : public Counted {
public:
    // The static reference does not own the shared object, so only the returned pointers keep it
    // alive; a Join after the last has gone makes a new one.
    static Ptr<Counted> Join() {
        static Ref<Darkness> shared;
        Ptr<Darkness> joined = shared.Get();
        if (!joined) joined = Make<Darkness>();
        shared = joined.Get();
        return joined;
    }

    Darkness() : m_Overlay(ResFacade::LoadGameObjectByPath("UI/Prefab/battle/effect_blackScreen.prefab")) {
        if (!m_Overlay) return;
        if (const Ref<SceneObject> windows = XUIManager::GetRoot())
            m_Overlay->GetTransform()->SetParent(windows->GetTransform(), false);
        m_Overlay->GetTransform()->SetAsFirstSibling();  // beneath the windows
    }
    ~Darkness() override { m_Overlay->Destroy(); }

private:
    Ref<SceneObject> m_Overlay;
};

float DisplayComponent::GetBuffScale() const {
    const auto* buffs = FindComponent<BuffComponent>(FindEntity());
    return buffs ? buffs->getBuffVolume() : 1;
}

void DisplayComponent::UpdateSize() {
    if (m_Actor) m_Actor->SetScale(Vector3(1, 1, 1) * GetActorScale());
    updateVolumeAttackRange();
}

void DisplayComponent::UpdateLooks() {
    const Ref<Actor> actor = m_Actor.Get();
    if (!actor) return;
    const BuffComponent* buffs = GetEntity().Get<BuffComponent>();
    if (!buffs) return;
    // The dead are not frozen, even while a freezing buff is still on them.
    actor->SetFrozen(buffs->isFreeze() && !IsDead(GetEntity()));
    actor->GetLooks().SetStealthAlpha(buffs->isStealth() ? kStealthAlpha : 1);
    actor->GetLooks().SetBuffPicture(buffs->GetPicture());
}

void DisplayComponent::OnEntityHitFlyChange() {
    if (const BuffComponent* buffs = GetEntity().Get<BuffComponent>())
        GetEntity().Get<MoveComponent>()->FlyToHeight(buffs->isHitFly() ? kKnockedUpHeight : 0);
}

// Stealth can also hide the figure, since IsShow asks needShowStealthEffect; new looks alone would
// not be enough.
void DisplayComponent::OnEntityStealthChange() {
    UpdateLooks();
    UpdateVisible();
}

// Join runs before the old pointer is dropped, so a repeated notice while it is dark keeps the
// same overlay.
void DisplayComponent::OnEntityDarkChange() {
    const BuffComponent* buffs = GetEntity().Get<BuffComponent>();
    m_Darkness = buffs && buffs->isBlackScreen() && !m_HasEnded ? Darkness::Join() : nullptr;
}

}  // namespace halcyon
