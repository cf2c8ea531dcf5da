#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/render/DrawList.h"
#include "engine/render/GpuDevice.h"

namespace halcyon {

/// How much a vertex follows each of up to four bones. The weights add up to 1.
struct BoneWeight {
    std::array<int, 4> bones{};
    std::array<float, 4> weights{1, 0, 0, 0};
};

/// Vertices and triangles. Each sub-mesh takes a material of its own. See MeshFile.h for the file.
class Mesh : public Asset {
    HALCYON_CLASS(Mesh, Asset)
public:
    struct Geometry {
        std::vector<Vertex> vertices;
        std::vector<std::uint32_t> triangles;    ///< three indices each, clockwise seen from the front
        std::vector<std::uint32_t> subMeshEnds;  ///< in the triangles

        void EndSubMesh() { subMeshEnds.push_back(std::uint32_t(triangles.size())); }
    };

    Mesh() = default;
    explicit Mesh(const Mesh* source);  ///< a copy of what it is now

    // Shared by all, with sides of 1 around the origin. The quad lies in x and y and faces -z.
    static Ptr<Mesh> Quad();
    static Ptr<Mesh> Cube();

    const Geometry& GetGeometry() const { return m_Geometry; }
    void SetGeometry(Geometry geometry);  ///< drops the bone weights
    const std::vector<Vertex>& GetVertices() const { return m_Geometry.vertices; }
    void SetVertices(std::vector<Vertex> vertices);  ///< drops triangles and bone weights
    int GetVertexCount() const { return int(m_Geometry.vertices.size()); }
    int GetSubMeshCount() const { return int(m_Parts.size()); }
    std::span<const std::uint32_t> GetTriangles(int subMesh) const;
    /// An index without a vertex is an Error.
    void SetTriangles(const std::vector<std::uint32_t>& triangles, int subMesh = 0);

    /// For a mesh that changes in every frame: fill the geometry, which comes empty, then end. That allocates
    /// nothing, and the mesh is drawn together with others of its look, like a sprite.
    Geometry& BeginRewrite();
    void EndRewrite();

    const std::vector<BoneWeight>& GetBoneWeights() const { return m_BoneWeights; }  ///< by vertex, or none
    /// By bone: from the mesh's space into that of the bone at rest.
    const std::vector<Matrix4>& GetBindPoses() const { return m_BindPoses; }
    /// A weight for each vertex and a pose for each bone that they name; else an Error.
    void SetSkin(std::vector<BoneWeight> weights, std::vector<Matrix4> bindPoses);

    /// Around its vertices, unless set after them: for shaders that move them.
    const Bounds& GetBounds() const { return m_Bounds; }
    void SetBounds(const Bounds& bounds) { m_Bounds = bounds; }
    void DropReadableCopy() { m_KeepsCopy = false; }

    // ---- For drawing ----

    /// Adds a copy of `item` for each sub-mesh: with the material of its number, or else with the last one.
    void AddItems(DrawList& list, DrawItem& item, std::span<const Ptr<Material>> materials);
    /// Fills in where the sub-mesh is kept.
    void Prepare(GpuDevice& device, int subMesh, DrawCall& call);

private:
    void FreeResources() override;
    void Measure();

    struct Part {
        std::uint32_t firstIndex = 0, indexCount = 0;
        std::uint32_t firstVertex = 0, vertexCount = 0;  // that its triangles use
    };

    Geometry m_Geometry;
    std::vector<Part> m_Parts;
    std::vector<BoneWeight> m_BoneWeights;
    std::vector<Matrix4> m_BindPoses;
    GpuOwned<GpuBuffer> m_VertexBuffer, m_IndexBuffer;
    Bounds m_Bounds;
    bool m_KeepsCopy = true, m_IsRewritten = false;
};

}  // namespace halcyon
