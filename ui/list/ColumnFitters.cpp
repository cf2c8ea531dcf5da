/*
 * Two ways to fit the columns of a ring list to a width. Both read the gap and the width of the
 * template cell once, when they are set up, and later hand a column count and a gap to SetColumns.
 * The first adds columns for the extra width to the original count; the second works the count out
 * from the whole width. Cells keep their width in both: only count and gap change.
 */
#include "engine/core/Numbers.h"
#include "engine/object/ClassBuilder.h"
#include "ui/adapt/SizeFitters.h"
#include "ui/list/XRingList.h"

namespace halcyon {

// Both stand beside a ring list and always start from the values that it was made with.

/// Gives the list the extra width of the canvas: more columns, and the rest as wider gaps.
class XRingListCellCountFitter final : public XSizeFitter {
    HALCYON_CLASS(XRingListCellCountFitter, XSizeFitter)
protected:
    void OnInitComponent() override;
    void OnResizeContent() override;

private:
    Ref<XRingList> m_List;
    // Kept apart from the list's current values, which SetColumns changes; starting from those
    // would add the extra width again at each resize.
    int m_Count = 0, m_Space = 0;
    float m_CellWidth = 0;
};

/// Gives the list as many columns as its width holds, the outer ones touching its edges.
class XRingListColumnsFitter final : public Component, public ILayoutController {
    HALCYON_CLASS(XRingListColumnsFitter, Component)
public:
    void SetLayoutHorizontal() override;
    void SetLayoutVertical() override {}

    void OnResizeContent(float width) {
        m_Preferred != 0 ? TryUseSuggestCount(width) : UseFitterCount(width);
    }
    void TryUseSuggestCount(float width);  ///< the preferred number, if it fits
    void UseFitterCount(float width);

protected:
    void OnCreated() override;
    void OnEnabled() override { Layout::MarkForRebuild(*this); }

private:
    void Spread(int count, float width);

    int m_Preferred = 0;  // 0: none
    Ref<XRingList> m_List;
    int m_Space = 0;
    float m_CellWidth = 0;
};

namespace {

float CellWidthOf(XRingList& list) {
    // A list without a template counts as having cells of width 0.
    const Ref<XRingCell> cell = list.getTemplateScrollItem();
    return cell ? cell->GetWidth() : 0;
}

/// Rounded down; `otherwise` for a divisor of 0.
int Quotient(double dividend, double divisor, int otherwise) {
    // Floor goes towards the smaller number, so -0.5 gives -1, not 0. The clamp keeps huge
    // quotients within int.
    return divisor == 0 ? otherwise : ClampToInt(std::floor(dividend / divisor));
}

}  // namespace

void XRingListCellCountFitter::OnInitComponent() {
    m_List = GetComponent<XRingList>();
    if (!m_List) return;
    m_Count = m_List->cellItemCount;
    m_Space = m_List->cellItemSpace;
    m_CellWidth = CellWidthOf(*m_List);
}

void XRingListCellCountFitter::OnResizeContent() {
    if (!m_List) return;
    // With cells of 100, a gap of 10 and 250 extra, a column takes 110, so 2 are added and 30
    // remain. From 4 columns that makes 6, and each gap grows by 30 / 6 = 5 to 15.
    const double column = double(m_CellWidth) + m_Space, added = Quotient(GetExtraWidth(), column, 0);
    const int count = ClampToInt(m_Count + added);
    const double rest = GetExtraWidth() - column * added;
    // A negative rest, possible when a column takes no width, must not narrow the gaps.
    const int space = ClampToInt(double(m_Space) + (rest > 0 ? Quotient(rest, count, 0) : 0));
    // Nothing to do when the list already has these values; Widen is skipped too.
    if (count == m_List->cellItemCount && space == m_List->cellItemSpace) return;
    Widen();
    // Tested again because Widen has run in between.
    if (m_List) m_List->SetColumns(count, space);
}

HALCYON_DESCRIBE(XRingListCellCountFitter) {}

void XRingListColumnsFitter::OnCreated() {
    m_List = GetComponent<XRingList>();
    if (!m_List) return;
    m_Space = m_List->cellItemSpace;
    m_CellWidth = CellWidthOf(*m_List);
}

void XRingListColumnsFitter::SetLayoutHorizontal() {
    OnResizeContent(GetTransform()->AsRect()->GetSize().x);
}

void XRingListColumnsFitter::TryUseSuggestCount(float width) {
    // Three cells of 100 with gaps of 10 need 320. The gap is the original one, not the widened
    // one that Spread may have set.
    const bool fits = width >= double(m_CellWidth) * m_Preferred + m_Space * (m_Preferred - 1.0);
    fits ? Spread(m_Preferred, width) : UseFitterCount(width);
}

void XRingListColumnsFitter::UseFitterCount(float width) {
    // There is one gap fewer than cells, so one gap is added to the width before dividing: 340
    // gives 350 / 110, rounded down to 3. If cell and gap add up to 0, the current count stays.
    if (m_List)
        Spread(Quotient(double(width) + m_Space, double(m_CellWidth) + m_Space, m_List->cellItemCount),
               width);
}

void XRingListColumnsFitter::Spread(int count, float width) {
    // What the cells leave free goes into the gaps between them: 340 with 3 cells of 100 gives 40
    // / 2 = 20. A single column has no gap to divide by and keeps the list's current one.
    if (m_List)
        m_List->SetColumns(count,
                           Quotient(width - double(m_CellWidth) * count, count - 1.0, m_List->cellItemSpace));
}

HALCYON_DESCRIBE(XRingListColumnsFitter) {
    type.Implements<ILayoutController>()
        .Setting("suggestCellItemCount", &XRingListColumnsFitter::m_Preferred)
        .Method("OnResizeContent", &XRingListColumnsFitter::OnResizeContent)
        .Method("TryUseSuggestCount", &XRingListColumnsFitter::TryUseSuggestCount)
        .Method("UseFitterCount", &XRingListColumnsFitter::UseFitterCount);
}

}  // namespace halcyon
