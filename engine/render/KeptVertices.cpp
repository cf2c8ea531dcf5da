/*
 * Writes all groups into one vertex buffer in a single go, with the group's number in each vertex,
 * and keeps only their bounds here, so that a group can move by its place without another Write.
 */
#include "engine/render/KeptVertices.h"

namespace halcyon {

struct GroupedVertex {
    Vertex vertex;
    float group;
};

const VertexLayout& KeptVertices::GetLayout() {
    static const VertexLayout layout{sizeof(GroupedVertex),
                                     {{0, VertexFormat::Float3, offsetof(Vertex, position)},
                                      {1, VertexFormat::Float2, offsetof(Vertex, uv)},
                                      {2, VertexFormat::Byte4, offsetof(Vertex, color)},
                                      {3, VertexFormat::Float, sizeof(Vertex)}}};
    return layout;
}

void KeptVertices::Write(std::span<const Group> groups) {
    // All instances share this, so calls must not overlap.
    static std::vector<GroupedVertex> vertices;  // memory for all
    vertices.clear();
    m_Bounds.clear();
    for (const Group& group : groups) {
        // The bounds of a group are added after its vertices, so their count is the group's number
        // meanwhile: 0 for the first.
        for (const Vertex& vertex : group.vertices)
            vertices.push_back({vertex, float(m_Bounds.size())});
        m_Bounds.push_back(group.bounds);
    }
    GpuDevice& device = *GpuDevice::Current();
    if (!m_Buffer) m_Buffer = GpuOwned(device.MakeBuffer());
    device.WriteBuffer(m_Buffer.Get(), std::as_bytes(std::span(vertices)));
}

Bounds KeptVertices::GetBounds(std::size_t group) const {
    const Bounds& bounds = m_Bounds[group];
    const Vector3 place{m_Places[group].x, m_Places[group].y, m_Places[group].z};
    return {bounds.min + place, bounds.max + place};
}

}  // namespace halcyon
