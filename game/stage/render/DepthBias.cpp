/*
 * Bakes a curve into a texture and binds that for a renderer. OnEnabled bakes and then calls the
 * virtual Apply, which alone decides where the texture goes: into the shared material, or into a
 * property block.
 */
#include "game/stage/render/DepthBias.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/BakeCurve.h"
#include "engine/render/MeshRenderer.h"
#include "framework/log/XLogger.h"

namespace halcyon {

static const int kDepthBiasMap = PropertyId("_DepthBiasMap");

void DepthBias::OnEnabled() {
    // The texture is also the mark that baking is done, so a curve changed later has no effect.
    if (m_Map) return;
    m_Map = BakeCurve(depthBias);
    Apply(m_Map);
}

void DepthBias::OnDestroyed() {
    if (m_Map) m_Map->Destroy();
}

void DepthBias::Apply(const Ptr<Texture>& map) {
    const Ref<Renderer> renderer = GetComponent<Renderer>();
    const Ptr<Material> material = renderer ? renderer->GetSharedMaterial() : nullptr;
    if (!material) return XLogger::LogError("material is null:" + GetObject()->GetName());
    material->SetTexture(kDepthBiasMap, map);
}

HALCYON_DESCRIBE(DepthBias) {
    type.Setting("depthBias", &DepthBias::depthBias);
}

void SkelDepthBias::Apply(const Ptr<Texture>& map) {
    const Ref<MeshRenderer> renderer = GetComponent<MeshRenderer>();
    if (!renderer) return;
    PropertyBlock block;
    // Starts from the renderer's present block, so that what it already holds is handed back
    // together with the map.
    renderer->GetPropertyBlock(block);
    block.SetTexture(kDepthBiasMap, map);
    renderer->SetPropertyBlock(&block);
}

HALCYON_DESCRIBE(SkelDepthBias) {}

}  // namespace halcyon
