/*
 * Holds a mesh's geometry, cut into sub-meshes, and brings it to the device when a draw needs it.
 * Changes to vertices or triangles end in Measure, which drops the vertex buffer and works out
 * bounds and parts anew; AddItems lists the parts for drawing and Prepare uploads both buffers if
 * the vertex buffer is missing. After that the geometry may be let go, and then copying the mesh
 * or reading its triangles throws. Vertices must be set first, as triangles and skin are checked
 * against them.
 */
#include "engine/render/Mesh.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Material.h"

namespace halcyon {

/// One square for each of the turns, which take a square that faces -z to its place.
static Ptr<Mesh> MakeSquares(const char* name, float distance, std::initializer_list<Vector3> turns) {
    // Squares share no corners, so each shows the whole picture: a cube has 24 vertices. At
    // distance 0.5, uv (0, 1) gives (-0.5, 0.5, -0.5) before the turn.
    std::vector<Vertex> vertices;
    for (const Vector3 turn : turns)
        for (const Vector2 uv : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)})
            vertices.push_back(
                {Quaternion::Euler(turn) * Vector3(uv.x - 0.5f, uv.y - 0.5f, -distance), uv, {}});
    const auto triangles = DrawItem::QuadTriangles(turns.size());
    const auto mesh = Make<Mesh>();
    mesh->SetName(name);
    mesh->SetVertices(std::move(vertices));
    mesh->SetTriangles({triangles.begin(), triangles.end()});
    return mesh;
}

Ptr<Mesh> Mesh::Quad() {
    static Ptr<Mesh> quad;
    if (!quad) quad = MakeSquares("Quad", 0, {{0, 0, 0}});
    return quad;
}

Ptr<Mesh> Mesh::Cube() {
    static Ptr<Mesh> cube;
    if (!cube)
        cube = MakeSquares("Cube", 0.5f,
                           {{0, 0, 0}, {0, 90, 0}, {0, 180, 0}, {0, 270, 0}, {90, 0, 0}, {270, 0, 0}});
    return cube;
}

Mesh::Mesh(const Mesh* source) {
    if (!source) return;
    // Prepare may have let the geometry go but left the parts, and then the counts differ. An
    // empty mesh has 0 of both and can be copied.
    if (source->m_Geometry.subMeshEnds.size() != source->m_Parts.size())
        throw Error(source->ToString() + " has no readable copy");
    SetName(source->GetName());
    m_Geometry = source->m_Geometry;
    m_Parts = source->m_Parts;
    m_BoneWeights = source->m_BoneWeights;
    m_BindPoses = source->m_BindPoses;
    m_Bounds = source->m_Bounds;
}

// ---- Geometry ----

void Mesh::SetGeometry(Geometry geometry) {
    m_Geometry = std::move(geometry);
    // The weights go by vertex number and would not fit the new vertices.
    m_BoneWeights.clear();
    EndRewrite();
}

void Mesh::SetVertices(std::vector<Vertex> vertices) {
    SetGeometry({std::move(vertices), {}, {}});
}

std::span<const std::uint32_t> Mesh::GetTriangles(int subMesh) const {
    if (std::size_t(subMesh) >= m_Geometry.subMeshEnds.size())
        throw Error(ToString() + " has no readable sub-mesh " + std::to_string(subMesh));
    const Part& part = m_Parts[std::size_t(subMesh)];
    return std::span(m_Geometry.triangles).subspan(part.firstIndex, part.indexCount);
}

void Mesh::SetTriangles(const std::vector<std::uint32_t>& triangles, int subMesh) {
    auto& [vertices, all, ends] = m_Geometry;
    if (subMesh < 0 || triangles.size() % 3)
        throw Error("a sub-mesh has a number from 0 and whole triangles");
    // Checked before anything changes, so a bad index leaves the mesh as it was.
    for (const std::uint32_t index : triangles)
        if (index >= vertices.size()) throw Error(ToString() + " has no vertex " + std::to_string(index));

    const auto number = std::size_t(subMesh);
    // Sub-meshes skipped on the way are empty: with ends {6}, number 2 gives {6, 6, 6}.
    if (number >= ends.size()) ends.resize(number + 1, std::uint32_t(all.size()));
    const std::uint32_t first = number > 0 ? ends[number - 1] : 0, oldCount = ends[number] - first;
    all.insert(all.erase(all.begin() + first, all.begin() + ends[number]), triangles.begin(),
               triangles.end());
    // Later parts move along: with ends {6, 12}, 3 indices for sub-mesh 0 give {3, 9}. The
    // difference wraps round when a part shrinks, and the unsigned sum still comes out right.
    for (std::size_t i = number; i < ends.size(); ++i)
        ends[i] += std::uint32_t(triangles.size()) - oldCount;
    Measure();
}

Mesh::Geometry& Mesh::BeginRewrite() {
    m_IsRewritten = true;
    // Clearing keeps the vectors' memory, so a rewrite of the same size need not allocate.
    m_Geometry.vertices.clear();
    m_Geometry.triangles.clear();
    m_Geometry.subMeshEnds.clear();
    m_Parts.clear();
    m_BoneWeights.clear();
    return m_Geometry;
}

void Mesh::EndRewrite() {
    const std::vector<std::uint32_t>& ends = m_Geometry.subMeshEnds;
    // Triangles after the last end, or all of them if there is none, become one more sub-mesh.
    if ((ends.empty() ? 0 : ends.back()) < m_Geometry.triangles.size()) m_Geometry.EndSubMesh();
    Measure();
}

void Mesh::Measure() {
    m_VertexBuffer = {};
    m_Bounds = {};
    for (const Vertex& vertex : m_Geometry.vertices)
        m_Bounds.Add(vertex.position);

    m_Parts.clear();
    std::uint32_t first = 0;
    for (const std::uint32_t end : m_Geometry.subMeshEnds) {
        // Indices 4, 5, 6 give lowest 4 and beyond 7, so 3 vertices from the fourth on; a part
        // without indices gets 0 and 0.
        std::uint32_t lowest = first < end ? ~0u : 0, beyond = 0;
        for (std::uint32_t i = first; i < end; ++i) {
            lowest = std::min(lowest, m_Geometry.triangles[i]);
            beyond = std::max(beyond, m_Geometry.triangles[i] + 1);
        }
        if (beyond > m_Geometry.vertices.size())
            throw Error(ToString() + " has no vertex " + std::to_string(beyond - 1));
        m_Parts.push_back({first, end - first, lowest, beyond - lowest});
        first = end;
    }
}

void Mesh::SetSkin(std::vector<BoneWeight> weights, std::vector<Matrix4> bindPoses) {
    if (weights.size() != m_Geometry.vertices.size()) throw Error("each vertex needs its bone weights");
    for (const BoneWeight& weight : weights)
        for (const int bone : weight.bones)
            if (std::size_t(bone) >= bindPoses.size())
                throw Error("there is no bone " + std::to_string(bone));
    m_BoneWeights = std::move(weights);
    m_BindPoses = std::move(bindPoses);
}

// ---- For drawing ----

void Mesh::AddItems(DrawList& list, DrawItem& item, std::span<const Ptr<Material>> materials) {
    for (std::size_t i = 0; i < m_Parts.size(); ++i) {
        const Part& part = m_Parts[i];
        if (part.indexCount == 0) continue;
        // If materials run short, the last one serves the rest; with none, the item keeps its own.
        if (!materials.empty()) item.material = materials[std::min(i, materials.size() - 1)].Get();
        if (m_IsRewritten) {
            // The indices still count from the mesh's first vertex while this span starts later;
            // firstVertex tells by how much.
            item.vertices = std::span(m_Geometry.vertices).subspan(part.firstVertex, part.vertexCount);
            item.triangles = std::span(m_Geometry.triangles).subspan(part.firstIndex, part.indexCount);
            item.firstVertex = part.firstVertex;
        } else {
            item.mesh = this;
            item.subMesh = int(i);
        }
        list.Add(item);
    }
}

void Mesh::Prepare(GpuDevice& device, int subMesh, DrawCall& call) {
    if (!m_VertexBuffer) {
        if (m_Geometry.subMeshEnds.empty()) m_Parts.clear();  // the only copy went with an earlier device
        // Both are filled as locals: if a write throws, the mesh has no half-made buffers and the
        // next call tries again.
        GpuOwned vertices(device.MakeBuffer()), indices(device.MakeBuffer());
        device.WriteBuffer(vertices.Get(), std::as_bytes(std::span(m_Geometry.vertices)));
        device.WriteBuffer(indices.Get(), std::as_bytes(std::span(m_Geometry.triangles)));
        m_VertexBuffer = std::move(vertices), m_IndexBuffer = std::move(indices);
        // m_Parts stays, since later draws take their index ranges from it.
        if (!m_KeepsCopy && !m_IsRewritten) m_Geometry = {};
    }
    // An unknown number gets a default Part instead of an error.
    const Part part = std::size_t(subMesh) < m_Parts.size() ? m_Parts[std::size_t(subMesh)] : Part{};
    call.vertices = m_VertexBuffer.Get();
    call.indices = m_IndexBuffer.Get();
    call.firstIndex = part.firstIndex;
    call.indexCount = part.indexCount;
}

void Mesh::FreeResources() {
    m_VertexBuffer = {};
    m_IndexBuffer = {};
    m_Geometry = {};
    m_Parts.clear();
    m_BoneWeights.clear();
}

HALCYON_DESCRIBE(Mesh) {
    type.Constructor<const Mesh*>()
        .Method("Quad", &Mesh::Quad)
        .Method("Cube", &Mesh::Cube)
        .Property("vertexCount", &Mesh::GetVertexCount)
        .Property("subMeshCount", &Mesh::GetSubMeshCount);
}

}  // namespace halcyon
