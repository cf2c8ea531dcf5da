/*
 * Shows an entity as a single scene effect, built from its table row, carried along with the
 * entity and released at the end. Derived kinds must set m_Row before they call CreateEffect,
 * which replaces the effect they had.
 */
#include "game/play/presentation/EffectDisplayComponent.h"

#include <utility>

#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"

namespace halcyon {

EffectDisplayComponent::EffectDisplayComponent(GameEntity& entity) : Super(entity) {}
EffectDisplayComponent::~EffectDisplayComponent() = default;

XEffect* EffectDisplayComponent::GetEffect() const {
    return m_Effect.Get();
}

void EffectDisplayComponent::CreateEffect(const std::string& folder, Completion onLoaded) {
    // This comes before the name is tested, so a row without an effect also clears the old one.
    ReleaseEffect();
    if (TableUtil::isEmptyString(m_Row->EffectName)) return;
    m_Effect =
        EffectResFacade::CreateNoneDestroyEffect(folder + m_Row->EffectName + ".prefab", std::move(onLoaded));
    m_Effect->SetParent(GetSceneRoot(SceneRoot::Effect));
    m_Effect->SetPosition(GetPosition());
    // A zoom of 0 or less leaves the prefab's own scale.
    if (const float zoom = m_Row->effectZoomRatio; zoom > 0) m_Effect->SetScale(zoom, zoom, zoom);
}

void EffectDisplayComponent::UpdatePosition(Vector3 position) {
    Super::UpdatePosition(position);
    // The effect follows even when the base class returned early for want of an actor or of
    // syncing.
    if (m_Effect) m_Effect->SetPosition(position);
}

void EffectDisplayComponent::ReleaseEffect() {
    // The member is emptied before the release, so a second call finds nothing to release.
    if (const Ptr<XEffect> effect = std::exchange(m_Effect, nullptr)) effect->Release();
}

void EffectDisplayComponent::OnEnd() {
    m_Sound.Stop();
    ReleaseEffect();
}

HALCYON_DESCRIBE(EffectDisplayComponent) {
    type.Property("m_Effect", &EffectDisplayComponent::GetEffect);
}

}  // namespace halcyon
