/*
 * Shows a pooled effect inside a window, placed in the local space of its parent. Create starts
 * the load at once; rotation and scale set before the arrival are stored and applied in OnArrived,
 * later ones go straight to the node as well.
 */
#include "game/play/fx/XUIEffect.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

Ptr<XUIEffect> XUIEffect::Create(std::string effectPath) {
    const Ptr<XUIEffect> effect = new XUIEffect(std::move(effectPath));
    effect->Load(true);
    return effect;
}

void XUIEffect::OnArrived(SceneObject& instance) {
    Adopt(instance);
    instance.GetTransform()->SetLocalRotation(m_Rotation);
    instance.GetTransform()->SetLocalScale(m_Scale);
    if (const Ref<EffectFx> settings = getResource(); settings && settings->lowRenderRQ) LowerRenderQueue();
    // Ticks during the load have already aged it, so the count starts over here.
    m_Age = 0;
    // A template without a duration leaves 0 here and then stays until it is released; a choice
    // made through setAutoDestroy is kept.
    if (m_DestroyByResource) m_AutoDestroy = m_LifeTime > 0;
}

void XUIEffect::Tick() {
    if (!Age()) return;
    ShowTimeLeft();
    if (IsOver()) Release();
}

void XUIEffect::SetLoadCompleteCallback(Callback<void()> callback) {
    // A released effect takes no callback, so it does not hold on to what the callback refers to.
    if (!IsReleased()) m_OnLoaded = std::move(callback);
}

void XUIEffect::setAutoDestroy(bool autoDestroy) {
    m_DestroyByResource = false;
    m_AutoDestroy = autoDestroy;
}

void XUIEffect::SetPosition(Vector3 position) {
    m_Position = position;
    if (const Ref<Transform> node = GetNode()) node->SetLocalPosition(position);
}

Vector3 XUIEffect::GetPosition() const {
    const Ref<Transform> node = GetNode();
    return node ? node->GetLocalPosition() : m_Position;
}

void XUIEffect::SetRotation(float x, float y, float z) {
    m_Rotation = Quaternion::Euler({x, y, z});
    if (const Ref<Transform> node = GetNode()) node->SetLocalRotation(m_Rotation);
}

void XUIEffect::SetScale(float x, float y, float z) {
    m_Scale = {x, y, z};
    if (const Ref<Transform> node = GetNode()) node->SetLocalScale(m_Scale);
}

HALCYON_DESCRIBE(XUIEffect) {
    type.Factory(&XUIEffect::Create)
        .Method("SetLoadCompleteCallback", &XUIEffect::SetLoadCompleteCallback)
        .Method("getTotalTime", &XUIEffect::getTotalTime)
        .Method("SetPosition", &XUIEffect::SetPosition)
        .Method("GetPosition", &XUIEffect::GetPosition)
        .Method("SetRotation", &XUIEffect::SetRotation)
        .Method("SetScale", &XUIEffect::SetScale);
}

}  // namespace halcyon
