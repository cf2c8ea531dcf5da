/*
 * Holds what all kinds of renderers share: their materials, property block and sorting, and the
 * test whether a camera sees them. Draw makes that test, fills in one item with the common values
 * and leaves the rest to AddItems of the kind. Materials are shared until GetMaterials replaces
 * them by copies, which then stand in the same list.
 */
#include "engine/render/Renderer.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

// ---- Materials ----

const std::vector<Ptr<Material>>& Renderer::GetSharedMaterials() {
    UpdateMaterials();
    return m_Materials;
}

void Renderer::SetSharedMaterials(const std::vector<Ptr<Material>>& materials) {
    m_Materials = materials;
}

Ptr<Material> Renderer::GetSharedMaterial() {
    // GetSharedMaterials runs first, so front() is read after UpdateMaterials had its chance to
    // change the list.
    return GetSharedMaterials().empty() ? nullptr : m_Materials.front();
}

void Renderer::SetSharedMaterial(Ptr<Material> material) {
    // Makes room for the first material; any others stay as they are.
    if (m_Materials.empty()) m_Materials.emplace_back();
    m_Materials.front() = std::move(material);
}

const std::vector<Ptr<Material>>& Renderer::GetMaterials() {
    // Leaves at least one entry, which GetMaterial relies on when it takes the front.
    if (GetSharedMaterials().empty()) m_Materials.emplace_back();
    // Copies only what is not yet a copy of its own, so a second call changes nothing. {A, A,
    // null} becomes two separate copies of A and a copy of the standard material.
    for (Ptr<Material>& material : m_Materials)
        if (!material || std::ranges::find(m_OwnMaterials, material) == m_OwnMaterials.end())
            material = Make<Material>(material ? material.Get() : Material::Standard());
    // Forgets copies that are no longer in use; one that is set again later counts as shared and
    // is copied anew.
    m_OwnMaterials = m_Materials;
    return m_Materials;
}

Ptr<Material> Renderer::GetMaterial() {
    return GetMaterials().front();
}

void Renderer::SetPropertyBlock(const PropertyBlock* block) {
    if (block)
        m_Block = block->m_Values;
    else
        m_Block.Clear();
}

// ---- Drawing ----

void Renderer::OnDisabled() {
    SetShown(false);
    // Otherwise a disabled renderer would go on reporting what the last camera saw.
    m_WasSeen = false;
}

void Renderer::Draw(DrawList& list) {
    const auto layer = std::uint8_t(Owner()->GetLayer());
    // The layer is tested first, which spares working out the bounds for a camera that does not
    // show it.
    const bool isSeen = list.ShowsLayer(layer) && list.Shows(GetBounds(), layer);
    // Any list that sees it sets the flag, but only a list for all cameras clears it: one camera
    // that misses it must not undo what another saw.
    if (isSeen || list.IsForAllCameras()) m_WasSeen = isSeen;
    if (!isSeen) return;

    const Matrix4& toWorld = OwnTransform().GetLocalToWorld();
    // The item only points to the material and the block, it does not own them. The order is
    // limited to 16 bits because a plain cast would wrap: 40000 would become -25536 and sort to
    // the back instead of 32767.
    DrawItem item{.toWorld = toWorld,
                  .material = m_Materials.empty() ? nullptr : m_Materials.front().Get(),
                  .block = m_Block.IsEmpty() ? nullptr : &m_Block,
                  .layer = layer,
                  .sortingLayer = std::int16_t(m_SortingLayer),
                  .sortingOrder = std::int16_t(std::clamp(m_SortingOrder, -32768, 32767)),
                  .place = {toWorld.m[3][0], toWorld.m[3][1], toWorld.m[3][2]}};
    AddItems(list, item);
}

HALCYON_DESCRIBE(Renderer) {
    type.Stored("materials", &Renderer::m_Materials)
        .Stored("sortingLayer", &Renderer::m_SortingLayer)
        .Stored("sortingOrder", &Renderer::m_SortingOrder)
        .Property("sortingLayer", &Renderer::GetSortingLayer, &Renderer::SetSortingLayer)
        .Property("sortingOrder", &Renderer::GetSortingOrder, &Renderer::SetSortingOrder)
        .Property("sharedMaterial", &Renderer::GetSharedMaterial, &Renderer::SetSharedMaterial)
        .Property("sharedMaterials", &Renderer::GetSharedMaterials, &Renderer::SetSharedMaterials)
        .Property("material", &Renderer::GetMaterial)
        .Property("materials", &Renderer::GetMaterials)
        .Property("wasSeen", &Renderer::WasSeen)
        .Method("SetPropertyBlock", &Renderer::SetPropertyBlock)
        .Method("GetPropertyBlock", &Renderer::GetPropertyBlock);
}

}  // namespace halcyon
