#pragma once

#include <vector>

#include "engine/asset/Asset.h"
#include "engine/render/GpuDevice.h"
#include "engine/render/Vertex.h"

namespace halcyon {

/// Vertices and triangles that stay on the graphics processor. Each sub-mesh takes a material of its own.
class Mesh : public Asset {
    HALCYON_CLASS(Mesh, Asset)
public:
    Mesh() = default;

    const std::vector<Vertex>& GetVertices() const { return m_Vertices; }
    void SetVertices(std::vector<Vertex> vertices);

    int GetSubMeshCount() const { return int(m_SubMeshes.size()); }
    const std::vector<std::uint32_t>& GetTriangles(int subMesh) const {
        return m_SubMeshes.at(std::size_t(subMesh));
    }
    /// Three indices each, clockwise seen from the front. An index without a vertex is an Error.
    void SetTriangles(std::vector<std::uint32_t> triangles, int subMesh = 0);

    const Bounds& GetBounds() const { return m_Bounds; }
    void DropReadableCopy() { m_KeepsCopy = false; }

    /// Fills in where the sub-mesh is kept.
    void Prepare(GpuDevice& device, int subMesh, DrawCall& call);

private:
    void FreeResources() override;

    struct Part {
        std::uint32_t firstIndex = 0, indexCount = 0;
    };

    std::vector<Vertex> m_Vertices;
    std::vector<std::vector<std::uint32_t>> m_SubMeshes;
    std::vector<Part> m_Parts;
    GpuOwned<GpuBuffer> m_VertexBuffer, m_IndexBuffer;
    Bounds m_Bounds;
    bool m_KeepsCopy = true;
};

}  // namespace halcyon
