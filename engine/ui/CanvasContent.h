#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/render/KeptTriangles.h"
#include "engine/ui/CanvasPiece.h"

namespace halcyon {

class Canvas;
class CanvasGroup;
class Graphic;
struct Ray;

/// What one canvas shows, in drawing order, with the groups and masks around each part. Collected anew only
/// when the hierarchy has changed.
class CanvasContent {
public:
    explicit CanvasContent(Canvas& canvas) : m_Canvas(canvas) {}

    void MarkDirty() { m_IsDirty = true; }
    /// See Canvas.
    void MarkPieceAround(const Transform& part, bool isStale = true);

    /// Where the pixels are, for what is to be sharp.
    struct PixelGrid {
        bool isUpright = false;   ///< the canvas fills a view that is not turned
        Vector2 origin;           ///< the lower-left corner of the first pixel, in the world
        float pixelsPerUnit = 1;  ///< of the world
    };
    /// What holds for the whole tree of canvases.
    struct Frame {
        DrawList& list;
        const Transform& space;  ///< of the root, in which clips are upright
        Matrix4 toSpace;
        PixelGrid pixels;
        std::uint8_t layer = 0;
        Vector3 place;
    };
    /// What groups, masks and the sorting make of a part.
    struct State {
        float alpha = 1;
        Rect area;      ///< of the clip, in the root's space
        int clip = 0;   ///< in the draw list
        int masks = 0;  ///< stencil masks around it
        std::int16_t sortingLayer = 0, sortingOrder = 0;
    };
    void Draw(const Frame& frame, const State& around);

    void FindHits(const Ray& sight, std::vector<Graphic*>& hits);
    const std::vector<Ref<Canvas>>& GetInnerCanvases();

private:
    /// An object with a group or a mask: what lies below it is surrounded by it.
    struct Scope {
        int outer = -1;
        Ref<CanvasGroup> group;
        Ref<RectTransform> clip;  // of a rectangle mask or a stencil mask
        bool isMask = false;
        State state;  // in this frame
    };
    enum class Role { Graphic, Unseen, Canvas, MaskBegin, MaskEnd };
    struct Element {
        Role role;
        int scope;
        Ref<Graphic> graphic;
        Ref<Canvas> canvas;
    };

    /// Neighbouring triangles of one look. Pieces that cannot join are drawn element by element.
    struct Stretch {
        KeptTriangles* kept = nullptr;
        Ptr<Material> material;
        Ptr<Texture> texture;
        std::size_t first = 0, end = 0;  // of m_Parts, or else of the elements
    };
    /// That of a stretch which belongs to one piece.
    struct Part {
        std::size_t group = 0, firstIndex = 0, endIndex = 0;  // of those that are kept
    };

    /// What the triangles of all pieces were made for.
    struct Setting {
        float pixelsPerUnit = 0;
        unsigned fonts = 0, letters = 0;
    };

    void Refresh();
    void Collect(SceneObject& object, int scope);
    bool BeginPiece(Transform& root);
    void LeaveApart();  ///< the piece that is being collected
    void Enter(const Frame& frame, const State& around);
    const State& StateIn(int scope, const State& around) const;
    void DrawElements(const Frame& frame, const State& around, std::size_t first, std::size_t end);
    void CheckSetting(const PixelGrid& pixels);
    void Mark(std::size_t piece, bool isStale);
    void MarkAll(bool areStale);
    void UpdatePieces(const Frame& frame);
    void Join(const Frame& frame, std::size_t number, const Matrix4& toWorld);
    void KeepPieces();
    KeptTriangles& KeptOf(std::size_t piece) { return m_Kept[piece / KeptTriangles::kMostGroups]; }
    void DrawStretch(const Frame& frame, const Stretch& stretch, const State& state);
    using Stencil = std::optional<DrawItem::Stencil>;
    static DrawItem CommonItem(const Frame& frame, const State& state);
    static DrawItem Build(const Frame& frame, Graphic& graphic, const State& state, const Stencil& stencil);
    void DrawGraphic(const Frame& frame, Graphic& graphic, const State& state, const Stencil& stencil);
    void DrawInner(const Frame& frame, Canvas& canvas, const State& state);
    void DrawMask(const Frame& frame, const Element& element, const State& around);
    void ClearStencil(const Frame& frame, const State& state);

    Canvas& m_Canvas;
    std::vector<Scope> m_Scopes;
    std::vector<Element> m_Elements, m_FormerElements;
    std::vector<Ref<Canvas>> m_InnerCanvases;

    // Only of one in the world.
    std::vector<CanvasPiece> m_Pieces, m_FormerPieces;
    int m_PieceScope = -1;
    std::vector<std::size_t> m_Marked;     // pieces that have changed or moved since they were drawn
    std::uint32_t m_PlacementVersion = 0;  // of the canvas, which moves them all
    std::vector<KeptTriangles> m_Kept;     // as many pieces as each can take; empty where one has changed
    bool m_IsKept = false;                 // what follows, and all triangles, are as the pieces have them now
    std::vector<Stretch> m_Stretches;
    std::vector<Part> m_Parts;
    Setting m_Setting;
    float m_LastPixelsPerUnit = 0;
    bool m_IsDirty = true;
};

}  // namespace halcyon
