/*
 * Gathers groups of vertices and triangles in main memory and copies to the device what has
 * changed. AddGroup and SetVertices fill the lists and note what is new; Prepare sends it and
 * hands the buffers to the draw call. Each vertex carries the number of its group, so a group
 * moves by its entry in m_Places while its vertices stay as they are.
 */
#include "engine/render/KeptTriangles.h"

namespace halcyon {

const VertexLayout& KeptTriangles::GetLayout() {
    static const VertexLayout layout{sizeof(GroupedVertex),
                                     {{0, VertexFormat::Float3, offsetof(Vertex, position)},
                                      {1, VertexFormat::Float2, offsetof(Vertex, uv)},
                                      {2, VertexFormat::Byte4, offsetof(Vertex, color)},
                                      {3, VertexFormat::Float, sizeof(Vertex)}}};
    return layout;
}

void KeptTriangles::Clear() {
    m_Vertices.clear();
    m_Triangles.clear();
    m_Groups.clear();
    m_NewGroups.clear();
}

void KeptTriangles::AddGroup(std::span<const Vertex> vertices, std::span<const std::uint32_t> triangles) {
    const std::size_t first = m_Vertices.size();
    m_Groups.push_back({first, vertices.size(), {}});
    m_Vertices.resize(first + vertices.size());
    // Both flags go up before SetVertices runs, so that it counts on a whole upload and does not
    // list the group.
    m_HasNewVertices = m_HasNewTriangles = true;
    SetVertices(m_Groups.size() - 1, vertices);
    // Indices come counted from the group's own first vertex: with 8 vertices there already, index
    // 2 becomes 10.
    for (const std::uint32_t index : triangles)
        m_Triangles.push_back(std::uint32_t(first) + index);
}

void KeptTriangles::SetVertices(std::size_t group, std::span<const Vertex> vertices) {
    auto& [first, count, bounds] = m_Groups[group];
    bounds = {};
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        m_Vertices[first + i] = {vertices[i], float(group)};
        bounds.Add(vertices[i].position);
    }
    // Up to 32 changes are sent as parts; one more makes all vertices go in one write. A group set
    // twice counts twice.
    m_HasNewVertices = m_HasNewVertices || m_NewGroups.size() == kMostNewGroups;
    if (!m_HasNewVertices) m_NewGroups.push_back(group);
}

Bounds KeptTriangles::GetBounds(std::size_t group) const {
    const Bounds& bounds = m_Groups[group].bounds;
    const Vector3 place{m_Places[group].x, m_Places[group].y, m_Places[group].z};
    return {bounds.min + place, bounds.max + place};
}

void KeptTriangles::Prepare(GpuDevice& device, DrawCall& call) {
    const auto send = [&device](GpuOwned<GpuBuffer>& buffer, bool& isNew, const auto& content) {
        isNew = isNew || !buffer;
        if (!isNew) return false;
        if (!buffer) buffer = GpuOwned(device.MakeBuffer());
        device.WriteBuffer(buffer.Get(), std::as_bytes(std::span(content)));
        isNew = false;  // it has not thrown for want of memory
        return true;
    };
    // A whole write covers the changed groups too, so parts go out only if there was none.
    if (!send(m_VertexBuffer, m_HasNewVertices, m_Vertices))
        for (const std::size_t group : m_NewGroups) {
            const auto& [first, count, bounds] = m_Groups[group];
            device.WritePart(m_VertexBuffer.Get(), first * sizeof(GroupedVertex),
                             std::as_bytes(std::span(m_Vertices).subspan(first, count)));
        }
    m_NewGroups.clear();
    send(m_IndexBuffer, m_HasNewTriangles, m_Triangles);
    call.layout = &GetLayout();
    call.vertices = m_VertexBuffer.Get();
    call.indices = m_IndexBuffer.Get();
}

}  // namespace halcyon
