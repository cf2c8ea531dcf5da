/*
 * Turns a list of points into a ribbon of triangles with soft edges. The setters only store a
 * value and mark the vertices dirty; the work happens when BuildMesh is called. It scales the
 * fractions to the present rectangle, drops repeated points, then adds four vertices for each
 * point and joins them to the four before.
 */
#include "engine/ui/Polyline.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void Polyline::SetPoints(std::vector<Vector2> points) {
    m_Points = std::move(points);
    MarkVerticesDirty();
}

void Polyline::SetThickness(float thickness) {
    m_Thickness = thickness;
    MarkVerticesDirty();
}

/// A row of vertices across each point: clear, full, full, clear, which makes the edges soft. At a corner the
/// row stands on the line that halves its angle.
void Polyline::BuildMesh(GraphicMesh& mesh) {
    static constexpr float kSoftEdge = 1;
    static constexpr float kLongestMitre = 3;  // of a sharp corner, in half thicknesses
    mesh.Clear();
    const Rect rect = GetRectTransform().GetRect();
    std::vector<Vector2> points;
    for (Vector2 point : m_Points) {
        const Vector2 place = rect.Min() + point * rect.Size();
        // Neighbours that fall together would give a segment without a direction, which leftOf
        // could not normalize.
        if (points.empty() || !Near(points.back(), place)) points.push_back(place);
    }
    // The mesh is already cleared, so a single place draws nothing. Below, size() - 2 is unsigned
    // and needs at least two points.
    if (points.size() < 2) return;

    // A thickness of 2 is full up to 0.5 from the middle and clear at 1.5. Below a thickness of 1,
    // inner stays at 0 and the two middle vertices coincide.
    const float outer = m_Thickness / 2 + kSoftEdge / 2,
                inner = std::max(m_Thickness / 2 - kSoftEdge / 2, 0.0f);
    const Color32 color = GetColor(), clear(color.r, color.g, color.b, 0);
    const auto leftOf = [&](std::size_t from) {
        const Vector2 along = (points[from + 1] - points[from]).Normalized();
        return Vector2{-along.y, along.x};
    };
    for (std::size_t i = 0; i < points.size(); ++i) {
        // At both ends the two normals come from the same segment, so the line is cut off
        // squarely.
        const Vector2 before = leftOf(i > 0 ? i - 1 : 0), after = leftOf(std::min(i, points.size() - 2));
        Vector2 side = (before + after).Normalized();
        if (side == Vector2()) side = before;  // straight back
        // Dividing by the cosine of half the turn keeps the thickness through a corner: at a right
        // angle 1 / 0.707 = 1.414. The lower bound of 1/3 stops a spike at three times the offset.
        side = side / std::max(Dot(side, before), 1 / kLongestMitre);
        const int row = mesh.GetVertexCount();
        for (float offset : {outer, inner, -inner, -outer})
            mesh.AddVertex(points[i] + side * offset, std::abs(offset) == outer ? clear : color, {});
        // Three bands of two triangles lead back to the row before; the first row has none.
        for (int k = row; i > 0 && k < row + 3; ++k) {
            mesh.AddTriangle(k - 4, k, k + 1);
            mesh.AddTriangle(k + 1, k - 3, k - 4);
        }
    }
}

HALCYON_DESCRIBE(Polyline) {
    type.Stored("points", &Polyline::m_Points)
        .Stored("thickness", &Polyline::m_Thickness)
        .Property("thickness", &Polyline::GetThickness, &Polyline::SetThickness);
}

}  // namespace halcyon
