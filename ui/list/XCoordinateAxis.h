#pragma once

#include <vector>

#include "ui/list/XList.h"

namespace halcyon {

class Polyline;

/// A chart: a line through points, a marker on each, and labels along both axes. Points are fractions of its
/// rectangle.
class XCoordinateAxis final : public XBaseComponent {
    HALCYON_CLASS(XCoordinateAxis, XBaseComponent)
public:
    void SetPointList(const std::vector<Vector2>& points);
    void SetPointList(XDataList& points);
    void SetXAxisDesData(const Value& labels);
    void SetYAxisDesData(const Value& labels);

private:
    Ref<Polyline> m_Line;
    Ref<XList> m_Markers, m_LabelsX, m_LabelsY;
};

}  // namespace halcyon
