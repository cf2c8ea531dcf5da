#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/render/GpuDevice.h"
#include "engine/render/Vertex.h"

namespace halcyon {

/// Vertices that stay on the graphics processor for as long as they are the same. They come in groups, each
/// of which stands somewhere else in each frame: only these places are sent.
class KeptVertices {
public:
    /// What a uniform block holds on every device.
    static constexpr std::size_t kMostGroups = 1024;

    struct Group {
        std::span<const Vertex> vertices;  ///< as seen from the group's place
        Bounds bounds;
    };
    void Write(std::span<const Group> groups);
    /// It is lost with the device.
    bool IsWritten() const { return bool(m_Buffer); }

    GpuBuffer GetBuffer() const { return m_Buffer.Get(); }
    static const VertexLayout& GetLayout();

    void Place(std::size_t group, Vector3 place) { m_Places[group] = {place.x, place.y, place.z, 0}; }
    const std::array<Vector4, kMostGroups>& GetPlaces() const { return m_Places; }
    Bounds GetBounds(std::size_t group) const;  ///< where it stands

private:
    GpuOwned<GpuBuffer> m_Buffer;
    std::array<Vector4, kMostGroups> m_Places{};
    std::vector<Bounds> m_Bounds;
};

}  // namespace halcyon
