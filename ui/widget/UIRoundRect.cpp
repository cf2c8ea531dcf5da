/*
 * Draws an image with rounded corners from a mesh of its own. GetDrawingDimensions works out the
 * bounds from the rectangle, the sprite and its border, and BuildMesh fills them with a cross and
 * four corner fans. Radius and triangle count are stored as given and limited only while building,
 * so their setters just mark the vertices as dirty.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {

/// Fills its rectangle but for the corners. A sprite lies with its middle on the pivot. Pointers hit the
/// corners too.
class UIRoundRect final : public Image {
    HALCYON_CLASS(UIRoundRect, Image)
public:
    static constexpr int MinTriangleNum = 1, MaxTriangleNum = 20;

    /// Left, bottom, right and top of what it fills: its rectangle without the sprite's border.
    Vector4 GetDrawingDimensions(bool preserveAspect) const;

protected:
    void BuildMesh(GraphicMesh& mesh) override;
    bool IsHitAt(Vector2) const override { return true; }

private:
    float GetRadius() const { return m_Radius; }
    void SetRadius(float radius) {
        m_Radius = radius;
        MarkVerticesDirty();
    }
    int GetCornerTriangles() const { return m_CornerTriangles; }
    void SetCornerTriangles(int count) {
        m_CornerTriangles = count;
        MarkVerticesDirty();
    }

    float m_Radius = 0;
    int m_CornerTriangles = 6;
};

Vector4 UIRoundRect::GetDrawingDimensions(bool preserveAspect) const {
    Rect box = GetRectTransform().GetRect();
    const Ptr<Sprite>& sprite = GetOverrideSprite();
    const Vector2 size = sprite ? sprite->GetRect().Size() : box.Size();
    const Vector2 whole{std::nearbyint(size.x), std::nearbyint(size.y)};
    // Written as a negation so that NaN ends here too. The box without area keeps the divisions
    // below from zero and makes BuildMesh leave its mesh empty.
    if (!(whole.x > 0 && whole.y > 0 && box.width > 0 && box.height > 0)) return {box.x, box.y, box.x, box.y};

    if (preserveAspect) {
        // The smaller ratio wins: a sprite of 100 x 50 in a box of 200 x 200 becomes 200 x 100.
        // The pivot then shares out the free height of 100, so a pivot of 0.5 leaves 50 below.
        const Vector2 fitted = size * std::min(box.width / size.x, box.height / size.y);
        const Vector2 corner = box.Min() + (box.Size() - fitted) * GetRectTransform().GetPivot();
        box = {corner.x, corner.y, fitted.x, fitted.y};
    }
    const Vector4 border = sprite ? sprite->GetBorder() : Vector4();
    // Units for one sprite pixel. A sprite 100 wide in a box of 200 gives 2, so a left border of
    // 10 moves the edge in by 20.
    const Vector2 texel{box.width / whole.x, box.height / whole.y};
    return {box.x + border.x * texel.x, box.y + border.y * texel.y, box.Right() - border.z * texel.x,
            box.Top() - border.w * texel.y};
}

void UIRoundRect::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    const auto [left, bottom, right, top] = GetDrawingDimensions(false);
    const Vector2 size{right - left, top - bottom};
    if (!(size.x > 0 && size.y > 0)) return;

    const Rect uv = GetOverrideSprite() ? GetOverrideSprite()->GetOuterUv() : Rect{0, 0, 1, 1};
    const Color32 color = GetColor();
    const auto add = [&](Vector2 point) {
        // Points are relative to the pivot, so the point (0, 0) gets the middle of the sprite's
        // area.
        mesh.AddVertex(point, color, uv.Center() + point * Vector2{uv.width / size.x, uv.height / size.y});
    };

    // A cross of three quads.
    const float r = std::max(std::min({m_Radius, size.x / 2, size.y / 2}), 0.0f);
    // The triangles and kCenters refer to these points by place, so they must keep their order and
    // be the mesh's first vertices. Places 3, 4, 7 and 8 are the centres of the corner arcs.
    const Vector2 cross[]{{left, top - r},     {left, bottom + r},     {left + r, top},
                          {left + r, top - r}, {left + r, bottom + r}, {left + r, bottom},
                          {right - r, top},    {right - r, top - r},   {right - r, bottom + r},
                          {right - r, bottom}, {right, top - r},       {right, bottom + r}};
    constexpr int kCrossTriangles[][3]{{1, 0, 3}, {1, 3, 4}, {5, 2, 6}, {5, 6, 9}, {8, 7, 10}, {8, 10, 11}};
    for (const Vector2 point : cross)
        add(point);
    for (const auto& [a, b, c] : kCrossTriangles)
        mesh.AddTriangle(a, b, c);

    // A fan in each corner, counter-clockwise from the top right one.
    constexpr int kCenters[]{7, 3, 4, 8};
    const int count = std::clamp(m_CornerTriangles, MinTriangleNum, MaxTriangleNum);
    const float step = std::numbers::pi_v<float> / 2 / float(count);
    for (int corner = 0; corner < 4; ++corner) {
        const int first = mesh.GetVertexCount();
        // One more rim point than triangles: a count of 6 gives 7 points a corner, and 40 vertices
        // with the cross.
        for (int k = 0; k <= count; ++k) {
            // Each corner goes on where the last one ended. With a count of 6 the step is 15
            // degrees, so corner 1 starts at 6 * 15 = 90.
            const float angle = float(corner * count + k) * step;
            add(cross[kCenters[corner]] + Vector2{std::cos(angle), std::sin(angle)} * r);
            if (k > 0) mesh.AddTriangle(kCenters[corner], first + k, first + k - 1);
        }
    }
}

HALCYON_DESCRIBE(UIRoundRect) {
    type.Stored("Radius", &UIRoundRect::m_Radius)
        .Stored("TriangleNum", &UIRoundRect::m_CornerTriangles)
        .Property("Radius", &UIRoundRect::GetRadius, &UIRoundRect::SetRadius)
        .Property("TriangleNum", &UIRoundRect::GetCornerTriangles, &UIRoundRect::SetCornerTriangles)
        .Constant("MinTriangleNum", MinTriangleNum)
        .Constant("MaxTriangleNum", MaxTriangleNum)
        .Method("GetDrawingDimensions", &UIRoundRect::GetDrawingDimensions);
}

}  // namespace halcyon
