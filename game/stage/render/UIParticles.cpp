/*
 * Puts particles into a window, sorts them against its canvas, shrinks them on narrow screens and
 * clips them to a mask. EffectHelper sets up an object with a UIParticleEffect, which after its
 * delay runs Init, Creat and BindScale. That order matters: the layer must be settled before
 * RuntimeParticle hands it to the new systems, and these must exist before ScaleParticles looks
 * for them. Clipping is separate and works through the stencil settings of the systems' materials.
 */
#include "game/stage/render/UIParticles.h"

#include <algorithm>

#include "engine/asset/Assets.h"
#include "engine/object/ClassBuilder.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Screen.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Mask.h"

namespace halcyon {
namespace {

constexpr int kOrderAboveWindows = 4000;
constexpr float kDesignedAspect = 16.0f / 9;
constexpr int kKeep = 0, kEqual = 3, kAlways = 8;  // see RenderState

// Inactive objects are searched too, so a system that is switched on later already has its layer,
// size and stencil.
std::vector<Ref<ParticleSystem>> SystemsBelow(const Component& component) {
    return component.GetObject()->GetComponentsInChildren<ParticleSystem>(true);
}

}  // namespace

// ---- Making them ----

void UIParticleEffect::CreatEffect() {
    Init();
    Creat();
    BindScale();
}

void UIParticleEffect::Init() {
    if (m_CanvasBindType == CanvasBindType::Default) m_StaticLayer = true;
    if (m_CanvasBindType == CanvasBindType::RelativeParent) m_RelativeCanvas = GetComponentInParent<Canvas>();
    // With a canvas, m_OrderLayer stays as the caller set it. Without one the caller's order is
    // lost: 7 becomes 4000.
    if (m_CanvasBindType != CanvasBindType::Default && m_RelativeCanvas) {
        m_SortLayerId = int(m_RelativeCanvas->GetSortingLayer());
    } else {
        m_SortLayerId = int(SortingLayer::Top);
        m_OrderLayer = kOrderAboveWindows;
    }
}

void UIParticleEffect::Creat() {
    const Ptr<ObjectTemplate> source = Assets::LoadBuiltIn<ObjectTemplate>("Prefab/TestParticle");
    if (!source) return;
    if (const Ref<RuntimeParticle> particles =
            source->Instantiate(GetTransform())->GetComponent<RuntimeParticle>())
        particles->SetLayer(m_SortLayerId, m_OrderLayer);
}

void UIParticleEffect::BindScale() {
    const Ref<ScaleParticles> scale = GetOrAddComponent<ScaleParticles>();
    // If the component was there before, its own OnCreated ran without the systems that Creat has
    // just added, so they are noted here. For a new component this may find nothing new, which
    // does no harm.
    scale->CacheParticleScale();
    scale->ResetParticleScale();
}

HALCYON_DESCRIBE(UIParticleEffect) {
    using Self = UIParticleEffect;
    type.Setting("m_EffectId", &Self::m_EffectId)
        .Setting("m_StaticLayer", &Self::m_StaticLayer)
        .Setting("m_CanvasBindType", &Self::m_CanvasBindType)
        .Setting("m_SortLayerId", &Self::m_SortLayerId)
        .Setting("m_OrderLayer", &Self::m_OrderLayer)
        .Setting("m_RelativeCanvas", &Self::m_RelativeCanvas)
        .Setting("m_Delay", &Self::m_Delay)
        .Method("CreatEffect", &Self::CreatEffect)
        .Method("Init", &Self::Init)
        .Method("Creat", &Self::Creat)
        .Method("BindScale", &Self::BindScale);
}

Ref<UIParticleEffect> EffectHelper::CreatEffect(int particleId, ObjectOrComponent parent, int bindType,
                                                int orderLayer) {
    const Ref<SceneObject> object = SceneObject::New("particle" + std::to_string(particleId));
    object->GetTransform()->SetParent(parent.GetTransform(), false);
    // Kept inactive until the fields are filled, since the effect reads its delay and binding from
    // them once it starts.
    object->SetActive(false);
    const Ref<UIParticleEffect> effect = object->AddComponent<UIParticleEffect>();
    effect->m_EffectId = particleId;
    effect->m_CanvasBindType = CanvasBindType(bindType);
    effect->m_OrderLayer = orderLayer;
    object->SetActive(true);
    return effect;
}

HALCYON_DESCRIBE(EffectHelper) {
    type.Method("CreatEffect", &EffectHelper::CreatEffect);
}

void RuntimeParticle::SetLayer(int sortingLayer, int order) {
    for (const Ref<ParticleSystem>& system : SystemsBelow(*this)) {
        system->SetSortingLayer(SortingLayer(sortingLayer));
        system->SetSortingOrder(order);
    }
}

HALCYON_DESCRIBE(RuntimeParticle) {
    type.Method("SetLayer", &RuntimeParticle::SetLayer)
        .Method("Play", &RuntimeParticle::Play)
        .Method("Pause", &RuntimeParticle::Pause);
}

// ---- Their size ----

void ScaleParticles::OnCreated() {
    CacheParticleScale();
    ResetParticleScale();
}

void ScaleParticles::CacheParticleScale() {
    // A system is noted once, at its first sight. Noting it again after a reset would take the
    // shrunken size for the original.
    for (const Ref<ParticleSystem>& system : SystemsBelow(*this))
        if (std::ranges::find(m_Originals, system, &Original::system) == m_Originals.end())
            m_Originals.push_back({system, system->startSize, system->lengthScale, system->velocityScale});
}

void ScaleParticles::ResetParticleScale() {
    // The casts keep the division from being one of integers. A screen of 400 x 300 gives 1.333 /
    // 1.778 = 0.75; one of 2400 x 1080 gives 1.25, which is cut to 1, so wide screens never
    // enlarge anything.
    const float factor = std::min(1.0f, float(Screen::Width()) / float(Screen::Height()) / kDesignedAspect);
    for (const auto& [system, startSize, lengthScale, velocityScale] : m_Originals) {
        if (!system) continue;
        // Computed from the noted value and not from the current one, so any number of resets
        // gives the same size.
        system->startSize = startSize * factor;
        system->lengthScale = lengthScale * factor;
        system->velocityScale = velocityScale * factor;
    }
}

HALCYON_DESCRIBE(ScaleParticles) {
    type.Method("CacheParticleScale", &ScaleParticles::CacheParticleScale)
        .Method("ResetParticleScale", &ScaleParticles::ResetParticleScale);
}

// ---- Clipping them ----

void UIParticleMask::SetMaskMaterial() {
    SetStencil(Mask::kStencilValue, kEqual);
}

void UIParticleMask::ResetMaskMaterial() {
    SetStencil(0, kAlways);
}

void UIParticleMask::SetStencil(int value, int comparison) {
    // GetMaterials gives materials that belong to the system itself, so others that use the same
    // shared material are not clipped along with it.
    for (const Ref<ParticleSystem>& system : SystemsBelow(*this))
        for (const Ptr<Material>& material : system->GetMaterials()) {
            material->SetInt(PropertyId("_Stencil"), value);
            // The particles only test the stencil. Writing to it would change the mask for
            // whatever is drawn after them.
            material->SetInt(PropertyId("_StencilOp"), kKeep);
            material->SetInt(PropertyId("_StencilComp"), comparison);
        }
}

HALCYON_DESCRIBE(UIParticleMask) {
    type.Method("SetMaskMaterial", &UIParticleMask::SetMaskMaterial)
        .Method("ResetMaskMaterial", &UIParticleMask::ResetMaskMaterial);
}

}  // namespace halcyon
