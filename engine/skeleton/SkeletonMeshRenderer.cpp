#include "engine/skeleton/SkeletonMeshRenderer.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void SkeletonMeshRenderer::UpdateMesh() {
    auto [skeleton, slots] = GetShown();
    slots.isFrontFirst = m_IsSeeThrough;
    if (!skeleton || !m_Built) m_Mesher = {};
    if (!skeleton) return SetMesh(nullptr);
    if (!m_Built) m_Built = Make<Mesh>();
    if (GetMesh() != m_Built) SetMesh(m_Built);
    if (!m_Mesher.IsStale(*skeleton, slots)) return;
    m_Mesher.Build(*skeleton, slots, 1 / kSkeletonUnitsPerWorldUnit, {1, 1, 1, 1}, m_Built->BeginRewrite());
    m_Built->EndRewrite();
}

Bounds SkeletonMeshRenderer::GetBounds() {
    UpdateMaterials();
    // With its origin: one that shows nothing yet must come into view too, or it might never move on.
    Bounds bounds = MeshRenderer::GetBounds();
    const Matrix4& toWorld = OwnTransform().GetLocalToWorld();
    bounds.Add({toWorld.m[3][0], toWorld.m[3][1], toWorld.m[3][2]});
    return bounds;
}

void SkeletonMeshRenderer::AddItems(DrawList& list, DrawItem& item) {
    static const int alphaId = PropertyId("_Alpha");
    const Vector4* alpha = item.block ? item.block->FindNumber(alphaId) : nullptr;
    const bool isSeeThrough = alpha && alpha->x < 1;
    if (std::exchange(m_IsSeeThrough, isSeeThrough) != isSeeThrough) UpdateMaterials();
    if (isSeeThrough) {
        // The nearest slot comes first and marks its pixels, where the others are left out. Each skeleton has
        // a mark of its own, out of the way of those of UI masks.
        constexpr std::uint8_t kNotEqual = 6, kReplace = 2, kFirstMark = 128;
        static std::uint8_t lastMark = 0;
        lastMark = std::uint8_t(lastMark + 1) | kFirstMark;
        item.stencil = DrawItem::Stencil{.value = lastMark, .test = kNotEqual, .operation = kReplace};
    }
    MeshRenderer::AddItems(list, item);
}

void SkeletonMeshRenderer::UpdateMaterials() {
    UpdateMesh();
    const std::vector<Ptr<AttachmentImage>>& images = m_Mesher.GetImages();
    const auto materialOf = [](const Ptr<AttachmentImage>& image) { return image->GetMaterial().Get(); };
    const bool isUntouched = m_Materials == m_Given && std::ranges::count(m_Given, nullptr) == 0;
    if (isUntouched && std::ranges::equal(images, m_Originals, {}, materialOf, &Ptr<Material>::Get)) return;

    if (!isUntouched) NoteReplacements();
    m_Originals.clear();
    m_Given.clear();
    for (const Ptr<AttachmentImage>& image : images) {
        m_Given.push_back(m_Originals.emplace_back(image->GetMaterial()));
        for (const auto& [original, replacement] : m_Replacements)
            if (replacement && original == image->GetMaterial()) m_Given.back() = replacement;
    }
    m_Materials = m_Given;
}

void SkeletonMeshRenderer::NoteReplacements() {
    static const int mainTexture = PropertyId("_MainTex");
    m_Materials.resize(m_Originals.size());
    std::erase_if(m_Replacements, [](const auto& pair) { return !pair.second; });
    // An original may stand in several places. Of those that were changed, the first one counts.
    for (std::size_t i = m_Originals.size(); i-- > 0;) {
        const Ptr<Material>&original = m_Originals[i], &set = m_Materials[i];
        if (set == m_Given[i]) continue;
        std::erase_if(m_Replacements, [&](const auto& pair) { return pair.first == original; });
        if (!set || !original || set == original) continue;
        // A list that is put back after the attachments have changed has its materials in other places.
        const Ptr<Texture> texture = set->GetTexture(mainTexture);
        if (!texture || texture == original->GetTexture(mainTexture))
            m_Replacements.emplace_back(original, set);
    }
}

HALCYON_DESCRIBE(SkeletonMeshRenderer) {}

}  // namespace halcyon
