#pragma once

#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"

namespace halcyon {

/// The triangles of several graphics, along the world's axes.
struct JoinedGraphics {
    /// Neighbours of one look.
    struct Part {
        Ptr<Material> material;
        Ptr<Texture> texture;
        std::size_t firstIndex = 0;
        bool operator==(const Part&) const = default;
    };
    std::vector<Vertex> vertices;  ///< as seen from `place`
    std::vector<std::uint32_t> triangles;
    std::vector<Part> parts;

    void Join(const DrawList& items, Vector3 place);
    void Clear();
    /// Whether nothing but their vertices tells them apart.
    bool HasTrianglesOf(const JoinedGraphics& other) const {
        return vertices.size() == other.vertices.size() && triangles == other.triangles &&
               parts == other.parts;
    }
};

}  // namespace halcyon
