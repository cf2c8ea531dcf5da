#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace halcyon {

/// Shows a mesh whose vertices follow bones; they are moved on the processor, and only while it is seen. What
/// hangs on a missing bone stays with the renderer's own object.
class SkinnedMeshRenderer : public Renderer {
    HALCYON_CLASS(SkinnedMeshRenderer, Renderer)
public:
    const Ptr<Mesh>& GetMesh() const { return m_Mesh; }
    void SetMesh(Ptr<Mesh> mesh) { m_Mesh = std::move(mesh); }
    const std::vector<Ref<Transform>>& GetBones() const { return m_Bones; }  ///< by the mesh's bone numbers
    void SetBones(std::vector<Ref<Transform>> bones) { m_Bones = std::move(bones); }

    /// A new mesh of the present pose, in the space of the renderer's object.
    Ptr<Mesh> BakeMesh();

    Bounds GetBounds() override;

protected:
    void AddItems(DrawList& list, DrawItem& item) override;

private:
    void PlaceBones();
    void Skin(Mesh& posed) const;

    Ptr<Mesh> m_Mesh, m_Posed;
    std::vector<Ref<Transform>> m_Bones;
    std::vector<Matrix4> m_Moves;  // by bone: from rest to now, in its own space
};

}  // namespace halcyon
