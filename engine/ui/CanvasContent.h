#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

class Canvas;
class CanvasGroup;
class CanvasPieces;
class Graphic;
struct Ray;

/// What one canvas shows, in drawing order, with the groups and masks around each part. Collected anew only
/// when the hierarchy has changed.
class CanvasContent {
public:
    explicit CanvasContent(Canvas& canvas);
    ~CanvasContent();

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
    friend class CanvasPieces;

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

    void Refresh();
    void Collect(SceneObject& object, int scope);
    void CollectChild(SceneObject& child, int scope);
    void LeaveApart();  ///< the piece that is being collected, if there are pieces
    void Enter(const Frame& frame, const State& around);
    const State& StateIn(int scope, const State& around) const;
    void DrawElements(const Frame& frame, const State& around, std::size_t first, std::size_t end);
    bool AddPlain(const Frame& frame, std::size_t first, std::size_t end, DrawList& items);
    using Stencil = std::optional<DrawItem::Stencil>;
    static DrawItem CommonItem(const Frame& frame, const State& state);
    static DrawItem Build(const Frame& frame, Graphic& graphic, const State& state, const Stencil& stencil);
    void DrawGraphic(const Frame& frame, Graphic& graphic, const State& state, const Stencil& stencil);
    void DrawInner(const Frame& frame, Canvas& canvas, const State& state);
    void DrawMask(const Frame& frame, const Element& element, const State& around);
    void ClearStencil(const Frame& frame, const State& state);

    Canvas& m_Canvas;
    std::vector<Scope> m_Scopes;
    std::vector<Element> m_Elements;
    std::vector<Ref<Canvas>> m_InnerCanvases;
    std::unique_ptr<CanvasPieces> m_Pieces;  // of one in the world
    bool m_IsDirty = true;
};

}  // namespace halcyon
