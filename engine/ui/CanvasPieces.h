#pragma once

#include "engine/render/KeptTriangles.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/JoinedGraphics.h"

namespace halcyon {

/// The children of a canvas in the world, each with all below it: titles, say. There are many, they move all
/// the time, and little else about them changes. So the triangles of a piece are joined once and stay on the
/// graphics processor, and from then on only its place is sent.
class CanvasPieces {
public:
    explicit CanvasPieces(CanvasContent& content) : m_Content(content) {}

    // The content is collected anew, child by child. One that has not changed needs no look at its objects.
    void BeginCollecting();
    void Collect(Transform& root, int scope);
    void EndCollecting();
    /// For each object below the canvas.
    void Note(Transform& part);
    /// The piece that is being collected cannot join: there are masks, groups or canvases in it, or something
    /// that changes by itself. Its elements are drawn one by one.
    void LeaveApart();

    /// See Canvas.
    void MarkAround(const Transform& part, bool isStale);

    /// The canvas's whole content; false if this is no place for joined triangles.
    bool Draw(const CanvasContent::Frame& frame, const CanvasContent::State& around);

private:
    using Frame = CanvasContent::Frame;

    struct Piece {
        Ref<RectTransform> root;
        std::size_t firstElement = 0, endElement = 0;  ///< of the content
        bool canJoin = false;
        bool isStale = true;    ///< its graphics look different now
        bool isMarked = false;  ///< it has changed or moved since it was drawn
        Matrix4 joinedFor;      ///< its placement then
        JoinedGraphics joined;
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

    void Mark(std::size_t number, bool isStale);
    void MarkAll(bool areStale);
    void CheckSetting(const CanvasContent::PixelGrid& pixels);
    void Update(const Frame& frame);
    void Join(const Frame& frame, std::size_t number, const Matrix4& toWorld);
    void Keep();
    KeptTriangles& KeptOf(std::size_t number) { return m_Kept[number / KeptTriangles::kMostGroups]; }
    void DrawStretch(const Frame& frame, const Stretch& stretch, const CanvasContent::State& state);

    CanvasContent& m_Content;
    std::vector<Piece> m_Pieces, m_FormerPieces;
    std::vector<CanvasContent::Element> m_FormerElements;
    int m_Scope = -1;                      // around all of them
    std::vector<std::size_t> m_Marked;     // those that have changed or moved since they were drawn
    std::uint32_t m_PlacementVersion = 0;  // of the canvas, which moves them all
    std::vector<KeptTriangles> m_Kept;     // as many pieces as each can take; empty where one has changed
    bool m_IsKept = false;                 // what follows, and all triangles, are as the pieces have them now
    std::vector<Stretch> m_Stretches;
    std::vector<Part> m_Parts;
    Setting m_Setting;
    float m_LastPixelsPerUnit = 0;
};

}  // namespace halcyon
