#pragma once

#include "engine/ui/Image.h"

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
    float m_Radius = 0;
    int m_CornerTriangles = 6;
};

}  // namespace halcyon
