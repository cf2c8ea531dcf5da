#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/render/GpuDevice.h"
#include "engine/render/Vertex.h"

namespace halcyon {

/// Triangles that stay on the graphics processor for as long as they are the same. They come in groups, each
/// of which stands somewhere else in each frame: only these places are sent.
class KeptTriangles {
public:
    /// Any device's uniform block holds as many places.
    static constexpr std::size_t kMostGroups = 256;

    void Clear();  ///< but for the places
    bool IsEmpty() const { return m_Groups.empty(); }
    /// The vertices are seen from the group's place.
    void AddGroup(std::span<const Vertex> vertices, std::span<const std::uint32_t> triangles);
    void SetVertices(std::size_t group, std::span<const Vertex> vertices);  ///< as many as it has

    void Place(std::size_t group, Vector3 place) { m_Places[group] = {place.x, place.y, place.z, 0}; }
    const std::array<Vector4, kMostGroups>& GetPlaces() const { return m_Places; }
    Bounds GetBounds(std::size_t group) const;  ///< where it stands
    /// Those of all groups, one after the other.
    std::span<const std::uint32_t> GetTriangles() const { return m_Triangles; }

    void Prepare(GpuDevice& device, DrawCall& call);  ///< says where they are kept

private:
    static constexpr std::size_t kMostNewGroups = 32;  ///< that are sent one by one

    struct GroupedVertex {
        Vertex vertex;
        float group;
    };
    struct Group {
        std::size_t firstVertex = 0, vertexCount = 0;
        Bounds bounds;
    };
    static const VertexLayout& GetLayout();

    std::vector<GroupedVertex> m_Vertices;
    std::vector<std::uint32_t> m_Triangles;
    std::vector<Group> m_Groups;
    std::array<Vector4, kMostGroups> m_Places{};
    std::vector<std::size_t> m_NewGroups;  // whose vertices are to be sent, unless all are

    GpuOwned<GpuBuffer> m_VertexBuffer, m_IndexBuffer;
    bool m_HasNewVertices = false, m_HasNewTriangles = false;
};

}  // namespace halcyon
