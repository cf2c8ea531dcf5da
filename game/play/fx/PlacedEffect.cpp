/*
 * Keeps an effect's parent and position apart from its instance, which may come later. SetParent
 * stores the parent and also moves an instance that is there; Adopt, for the derived kinds to call
 * on arrival, applies what was stored and reads the template's settings. The methods that work on
 * the instance do nothing while there is none.
 */
#include "game/play/fx/PlacedEffect.h"

#include "engine/object/ClassBuilder.h"
#include "engine/particles/ParticleSystem.h"

namespace halcyon {

static constexpr int kLowRenderQueue = 2999;

Ref<Transform> PlacedEffect::GetNode() const {
    const Ref<SceneObject> instance = GetInstance();
    return instance ? instance->GetTransform() : nullptr;
}

void PlacedEffect::Adopt(SceneObject& instance) {
    m_EffectFx = instance.GetComponent<EffectFx>();
    // A template without an EffectFx gets the usual life time; one that has it is taken at its
    // word, even with a duration of 0.
    m_LifeTime = m_EffectFx ? m_EffectFx->duration : kUsualLifeTime;
    // The parent comes first, as the position is local to it.
    instance.GetTransform()->SetParent(m_Parent, false);
    instance.GetTransform()->SetLocalPosition(m_Position);
}

void PlacedEffect::SetParent(Ref<Transform> parent) {
    m_Parent = parent;
    if (const Ref<Transform> node = GetNode()) node->SetParent(parent, false);
}

void PlacedEffect::setActive(bool visible) {
    // Not remembered: a call before the instance arrives is lost.
    if (const Ref<SceneObject> instance = GetInstance()) instance->SetActive(visible);
}

void PlacedEffect::clearParticleSystem() {
    ForEachActive<ParticleSystem>([](ParticleSystem& particles) { particles.Clear(); });
}

BoneEnum PlacedEffect::getHangBone() const {
    const Ref<EffectFx> settings = getResource();
    return settings ? settings->hangBone : BoneEnum::Root;
}

void PlacedEffect::LowerRenderQueue() {
    // Parts switched off at this moment are passed over and keep their own queue.
    ForEachActive<Renderer>(
        [](Renderer& renderer) { renderer.GetMaterial()->SetRenderQueue(kLowRenderQueue); });
}

void PlacedEffect::SetDebugEffect(Ref<DebugEffect> mirror) {
    m_DebugEffect = mirror;
    if (mirror) mirror->effectPath = getEffectPath();
    // Fills in the time at once: a life time of 3 at age 1 shows 2. A null mirror just detaches
    // the old one.
    ShowTimeLeft();
}

HALCYON_DESCRIBE(PlacedEffect) {
    using Self = PlacedEffect;
    type.Property("IsReleased", &Self::IsReleased)
        .Property("debugEffect", &Self::GetDebugEffect, &Self::SetDebugEffect)
        .Method("SetParent", &Self::SetParent)
        .Method("setAutoDestroy", &Self::setAutoDestroy)
        .Method("setActive", &Self::setActive)
        .Method("clearParticleSystem", &Self::clearParticleSystem)
        .Method("getResource", &Self::getResource)
        .Method("getHangBone", &Self::getHangBone);
}

}  // namespace halcyon
