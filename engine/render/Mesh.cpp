#include "engine/render/Mesh.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void Mesh::SetVertices(std::vector<Vertex> vertices) {
    m_Vertices = std::move(vertices);
    m_Bounds = {};
    for (const Vertex& vertex : m_Vertices)
        m_Bounds.Add(vertex.position);
    m_SubMeshes.clear();
    m_VertexBuffer = {};
}

void Mesh::SetTriangles(std::vector<std::uint32_t> triangles, int subMesh) {
    for (const std::uint32_t index : triangles)
        if (index >= m_Vertices.size()) throw Error(ToString() + " has no vertex " + std::to_string(index));
    if (subMesh >= GetSubMeshCount()) m_SubMeshes.resize(std::size_t(subMesh) + 1);
    m_SubMeshes[std::size_t(subMesh)] = std::move(triangles);
    m_VertexBuffer = {};
}

void Mesh::Prepare(GpuDevice& device, int subMesh, DrawCall& call) {
    if (!m_VertexBuffer) {
        m_VertexBuffer = GpuOwned(device.MakeBuffer());
        device.WriteBuffer(m_VertexBuffer.Get(), std::as_bytes(std::span(m_Vertices)));
        std::vector<std::uint32_t> indices;
        m_Parts.clear();
        for (const auto& triangles : m_SubMeshes) {
            m_Parts.push_back({std::uint32_t(indices.size()), std::uint32_t(triangles.size())});
            indices.insert(indices.end(), triangles.begin(), triangles.end());
        }
        m_IndexBuffer = GpuOwned(device.MakeBuffer());
        device.WriteBuffer(m_IndexBuffer.Get(), std::as_bytes(std::span(indices)));
        if (!m_KeepsCopy) m_Vertices = {}, m_SubMeshes = {};
    }
    const Part part = std::size_t(subMesh) < m_Parts.size() ? m_Parts[std::size_t(subMesh)] : Part{};
    call.vertices = m_VertexBuffer.Get();
    call.indices = m_IndexBuffer.Get();
    call.firstIndex = part.firstIndex;
    call.indexCount = part.indexCount;
}

void Mesh::FreeResources() {
    m_VertexBuffer = {};
    m_IndexBuffer = {};
    m_Vertices = {};
    m_SubMeshes = {};
    m_Parts = {};
}

HALCYON_DESCRIBE(Mesh) {}

}  // namespace halcyon
