#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/render/Frustum.h"
#include "engine/render/RenderState.h"
#include "engine/render/Vertex.h"

namespace halcyon {

class KeptTriangles;
class Material;
class Mesh;
class Texture;
struct MaterialProperties;

/// One thing to draw in this frame. Pointers must stay good until the frame is drawn.
struct DrawItem {
    /// The triangles of so many quads, each four vertices clockwise; at most kMostQuads.
    static std::span<const std::uint32_t> QuadTriangles(std::size_t quads);
    static constexpr std::size_t kMostQuads = 16384;

    // What: vertices of its own, which join with those of other items into few draws, or a mesh.
    std::span<const Vertex> vertices;
    std::span<const std::uint32_t> triangles;  ///< three indices each, clockwise seen from the front
    std::uint32_t firstVertex = 0;             ///< the index that means the first of the vertices
    Mesh* mesh = nullptr;
    int subMesh = 0;
    Matrix4 toWorld;
    // Or some of the triangles that are kept there: they stand where their groups do.
    KeptTriangles* kept = nullptr;
    Bounds keptBounds;

    // Look
    Material* material = nullptr;               ///< none: Material::StandardFor its texture
    Texture* texture = nullptr;                 ///< in place of the material's _MainTex
    const MaterialProperties* block = nullptr;  ///< in place of the material's values
    Color32 tint;
    struct Stencil {
        std::uint8_t value = 0, test = 8, operation = 0;  ///< as in RenderState
        bool isHidden = false;                            ///< writes the stencil alone
        bool operator==(const Stencil&) const = default;
    };
    std::optional<Stencil> stencil;  ///< in place of the material's, for masks
    int clip = 0;                    ///< from DrawList::AddClip

    // Order: layer, order, render queue, distance, then as added
    std::uint8_t layer = 0;  ///< 0…31; cameras choose by it
    std::int16_t sortingLayer = 0, sortingOrder = 0;
    Vector3 place;  ///< the point whose distance counts; all graphics of a canvas have the canvas's
};

/// What a frame shows, world and UI alike. Every camera takes its part from it.
class DrawList {
public:
    void Clear();
    void Add(const DrawItem& item) { m_Items.push_back(item); }

    /// Items with this clip show only in the upright rectangle between two opposite corners in the world.
    int AddClip(Vector3 corner, Vector3 oppositeCorner);

    // Who will look at it, so that sources can leave out what nobody sees. Without a viewer nothing is seen.
    void AddViewer(const Frustum& frustum, std::uint32_t layers);
    bool ShowsLayer(int layer) const { return m_Layers >> layer & 1; }
    bool Shows(const Bounds& inWorld, int layer) const;
    bool IsForAllCameras() const { return m_IsForAllCameras; }  ///< else for one that draws on demand
    void SetForAllCameras() { m_IsForAllCameras = true; }

    struct Clip {
        Vector3 corner, oppositeCorner;
    };
    const std::vector<DrawItem>& Items() const { return m_Items; }
    const std::vector<Clip>& Clips() const { return m_Clips; }

private:
    struct Viewer {
        Frustum frustum;
        std::uint32_t layers = 0;
    };
    std::vector<Viewer> m_Viewers;
    std::uint32_t m_Layers = 0;  // of them all
    bool m_IsForAllCameras = false;
    std::vector<DrawItem> m_Items;
    std::vector<Clip> m_Clips{1};  // number 0 clips nothing
};

/// Whatever shows something: renderers and canvases.
class DrawSource {
public:
    /// Adds what is to be seen in this frame.
    virtual void Draw(DrawList& list) = 0;

protected:
    DrawSource() = default;
    virtual ~DrawSource();
    DrawSource(const DrawSource&) = delete;
    DrawSource& operator=(const DrawSource&) = delete;

    /// Asked from now on, or no more. Components call it from their enabled and disabled hooks.
    void SetShown(bool shown);

private:
    friend class FrameRenderer;
    int m_Place = -1;  // among those that are asked
};

}  // namespace halcyon
