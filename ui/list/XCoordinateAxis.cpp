/*
 * Draws a chart by handing the points to a line and one placeholder value per point to a list of
 * markers, which are then moved to their points. Labels go straight to their own two lists. Each
 * part is optional, and one that is not set is passed over.
 */
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Polyline.h"
#include "engine/ui/RectTransform.h"
#include "framework/data/XUIValue.h"
#include "ui/list/XList.h"

namespace halcyon {

/// A chart: a line through points, a marker on each, labels on both axes. Points are fractions of its size.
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

void XCoordinateAxis::SetPointList(XDataList& points) {
    // Copied in full first, so that the line and the markers work from the same points even if
    // reading the list again would give others.
    std::vector<Vector2> copied;
    for (int i = 0; i < points.GetSize(); ++i)
        copied.push_back(points.GetItemAt(i).ToVector2());
    SetPointList(copied);
}

void XCoordinateAxis::SetPointList(const std::vector<Vector2>& points) {
    if (m_Line) m_Line->SetPoints(points);
    if (!m_Markers || !GetRectTransform()) return;
    // Read once per call: when the rectangle changes its size later, the markers stay where they
    // are until points are set again.
    const Vector2 size = GetRectTransform()->GetSize();
    const auto shown = Make<XUIDataList>();
    // The values carry no position; their number alone decides how many markers the list shows.
    shown->AddAll(std::vector<Value>(points.size(), XUIValue::Visible));
    m_Markers->SetData(shown);
    // The list is tested in each round, and a marker it could not make is skipped.
    for (std::size_t i = 0; m_Markers && i < points.size(); ++i) {
        const Ref<XBaseComponent> marker = m_Markers->GetItemAt(int(i));
        if (marker && marker->GetRectTransform())
            marker->GetRectTransform()->SetAnchoredPosition(points[i] * size);
    }
}

void XCoordinateAxis::SetXAxisDesData(const Value& labels) {
    if (m_LabelsX) m_LabelsX->SetData(labels);
}

void XCoordinateAxis::SetYAxisDesData(const Value& labels) {
    if (m_LabelsY) m_LabelsY->SetData(labels);
}

HALCYON_DESCRIBE(XCoordinateAxis) {
    type.Stored("m_LineRenderer", &XCoordinateAxis::m_Line)
        .Stored("m_PointXList", &XCoordinateAxis::m_Markers)
        .Stored("m_XAxisDesXList", &XCoordinateAxis::m_LabelsX)
        .Stored("m_YAxisDesXList", &XCoordinateAxis::m_LabelsY)
        .Method("SetPointList", Overload<XDataList&>(&XCoordinateAxis::SetPointList))
        .Method("SetPointList", Overload<const std::vector<Vector2>&>(&XCoordinateAxis::SetPointList))
        .Method("SetXAxisDesData", &XCoordinateAxis::SetXAxisDesData)
        .Method("SetYAxisDesData", &XCoordinateAxis::SetYAxisDesData);
}

}  // namespace halcyon
