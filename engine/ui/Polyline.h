#pragma once

#include "engine/ui/Graphic.h"

namespace halcyon {

/// A line through points that are given as fractions of its rectangle, (0, 0) lower left.
class Polyline : public Graphic {
    HALCYON_CLASS(Polyline, Graphic)
public:
    const std::vector<Vector2>& GetPoints() const { return m_Points; }
    void SetPoints(std::vector<Vector2> points);
    float GetThickness() const { return m_Thickness; }
    void SetThickness(float thickness);

protected:
    void BuildMesh(GraphicMesh& mesh) override;

private:
    std::vector<Vector2> m_Points;
    float m_Thickness = 2;
};

}  // namespace halcyon
