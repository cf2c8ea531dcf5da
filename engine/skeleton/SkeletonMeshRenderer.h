#pragma once

#include <utility>
#include <vector>

#include "engine/render/MeshRenderer.h"
#include "engine/skeleton/SkeletonMesher.h"

namespace halcyon {

/// Shows some slots of a skeleton in the world. Mesh and materials are those of the present attachments; a
/// material that was put in the place of one of those stays in its place.
///
/// Where its block makes it see-through (`_Alpha`), no slot shows those behind it. That takes a stencil.
class SkeletonMeshRenderer : public MeshRenderer {
    HALCYON_CLASS(SkeletonMeshRenderer, MeshRenderer)
public:
    Bounds GetBounds() override;

protected:
    struct Shown {
        Skeleton* skeleton = nullptr;
        SlotRange slots;
    };
    virtual Shown GetShown() { return {}; }

    void AddItems(DrawList& list, DrawItem& item) override;
    void UpdateMaterials() override;

private:
    void UpdateMesh();
    void NoteReplacements();

    bool m_IsSeeThrough = false;
    SkeletonMesher m_Mesher;
    Ptr<Mesh> m_Built;
    std::vector<Ptr<Material>> m_Originals, m_Given;  // by sub-mesh: the images' own, and what stood for them
    std::vector<std::pair<Ptr<Material>, Ptr<Material>>> m_Replacements;  // of an original
};

}  // namespace halcyon
