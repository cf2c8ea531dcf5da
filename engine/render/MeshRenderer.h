#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace halcyon {

/// Shows a mesh: each sub-mesh with the material of its number, or else with the last one.
class MeshRenderer : public Renderer {
    HALCYON_CLASS(MeshRenderer, Renderer)
public:
    const Ptr<Mesh>& GetMesh() const { return m_Mesh; }
    void SetMesh(Ptr<Mesh> mesh) { m_Mesh = std::move(mesh); }

    Bounds GetBounds() override;

protected:
    void AddItems(DrawList& list, DrawItem& item) override;

private:
    Ptr<Mesh> m_Mesh;
};

}  // namespace halcyon
