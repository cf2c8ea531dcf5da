/*
 * Fits a line effect's instance to a length by scaling its container, repeating its textures and
 * widening its emitters. The first Stretch measures the rates and tilings as made, and each later
 * one multiplies those, so lengths do not build up on one another. Relax puts back rates and
 * tilings; scale, places and boxes stay until the next Stretch sets them.
 */
#include "game/play/fx/LineEffectFx.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

static int TilingId() {
    static const int id = Material::PropertyToID("_MainTex_ST");
    return id;
}

// Must run once and before the first change: Stretch overwrites the emitters' rates, and a second
// run would append each part again. m_Block marks that it is done.
void LineEffectFx::Measure() {
    m_Block = Make<PropertyBlock>();
    for (const Ref<ParticleSystem>& emitter : particleSystemParm)
        if (emitter) m_Rates.push_back({emitter, emitter->rate});
    for (const Ref<Renderer>& renderer : renderTiling)
        if (renderer) m_Tilings.push_back({renderer, renderer->GetSharedMaterial()->GetVector(TilingId()).x});
}

void LineEffectFx::Stretch(float length) {
    if (!m_Block) Measure();
    if (scaleContainer) {
        const Vector3 scale = scaleContainer->GetLocalScale();
        scaleContainer->SetLocalScale({length, scale.y, scale.z});
    }
    for (const auto& [renderer, tiling] : m_Tilings) {
        if (!renderer) continue;
        // Scale in x and y, then offset: a tiling of 2 at length 3 repeats 6 times.
        m_Block->SetVector(TilingId(), {length * tiling, 1, 0, 0});
        renderer->SetPropertyBlock(m_Block.Get());
    }
    for (const auto& [emitter, rate] : m_Rates) {
        if (!emitter) continue;
        const Vector3 place = emitter->GetTransform()->GetLocalPosition();
        // At length 4 the emitter's centre sits at 2 and its box is 4 wide, so it covers the line
        // from 0 to 4; a rate of 10 becomes 40, as dense as before.
        emitter->GetTransform()->SetLocalPosition({length / 2, place.y, place.z});
        emitter->box.x = length;
        emitter->rate = length * rate;
    }
}

void LineEffectFx::Relax() {
    for (const auto& [renderer, tiling] : m_Tilings)
        if (renderer) renderer->SetPropertyBlock(nullptr);
    for (const auto& [emitter, rate] : m_Rates)
        if (emitter) emitter->rate = rate;
}

HALCYON_DESCRIBE(LineEffectFx) {
    using Self = LineEffectFx;
    type.Setting("sourceHangBone", &Self::sourceHangBone)
        .Setting("destinationHangBone", &Self::destinationHangBone)
        .Setting("speed", &Self::speed)
        .Setting("directionType", &Self::directionType)
        .Setting("particleSystemParm", &Self::particleSystemParm)
        .Setting("renderTiling", &Self::renderTiling)
        .Setting("scaleContainer", &Self::scaleContainer);
}

}  // namespace halcyon
