/*
 * Shows a grid of tiles that scrolls both ways and gives cells to the tiles in view. SetData
 * starts a round, parks the old tiles and returns to the origin; later OnLateFrame calls
 * ShowVisibleTiles when a refill is due. That finds the visible block of rows and columns, adds
 * the tiles it lacks and then parks those outside it. m_Shown is the block whose tiles have been
 * dealt with, so a refill may change it just once AddTiles has gone through.
 */
#include "ui/list/XRingMap.h"

#include <algorithm>
#include <limits>

#include "engine/controls/ScrollView.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

namespace {

constexpr float kRounding = 0.01f;  // a tile that only touches the view is in it

void HangByTopLeft(RectTransform& rect) {
    rect.SetAnchorMin({0, 1});
    rect.SetAnchorMax({0, 1});
    rect.SetPivot({0, 1});
}

}  // namespace

void XRingMap::OnInitComponent() {
    m_View = GetComponent<ScrollView>();
    if (m_View && GetRectTransform()) m_Content = m_View->GetContent();
    m_Cells.SetUp(*this, m_Content, m_Template);
    if (m_Content) HangByTopLeft(*m_Content);
    LayOut();
}

void XRingMap::OnDestroyComponent() {
    XBaseComponentGroup::OnDestroyComponent();
    m_OnNewCell = {};
    if (m_View) m_View->ValueChanged.Clear();
    m_Cells.ReleaseSource();
}

void XRingMap::SetData(const Value& provider) {
    m_Cells.Bind(FromValue<Ptr<XUIDataList>>(provider));
    m_Refill.BeginRound();
    // An empty block contains no tile, so all of them go and m_Shown is reset; otherwise AddTiles
    // would skip places that the old data had filled.
    ParkTilesOutside({});
    InitComponent();
    LayOut();
    MoveToAnchoredPosition(0, 0);
}

void XRingMap::LayOut() {
    if (!m_Cells.GetTemplate()) return;
    const Vector2 size = m_Cells.GetTemplate()->GetSize();
    // Keeps row * columns + column within an int: with 32 bits, 1000 columns allow 2147483 rows.
    const int mostRows = std::numeric_limits<int>::max() / std::max(m_ColumnCount, 1);
    m_Columns = {m_FirstX, float(m_ColumnGap), m_ColumnCount, size.x};
    m_Rows = {-m_FirstY, float(m_RowGap), std::min(m_RowCount, mostRows), size.y};
    m_Content->SetSizeDelta({m_FirstX + (size.x + float(m_ColumnGap)) * float(m_ColumnCount),
                             m_FirstY + (size.y + float(m_RowGap)) * float(m_RowCount)});
}

void XRingMap::MoveToAnchoredPosition(float x, float y) {
    if (m_Content) m_Content->SetAnchoredPosition({x, y});
    if (m_View) m_View->StopMovement();
    ShowVisibleTiles();
}

void XRingMap::OnLateFrame() {
    if (m_Content && m_Refill.IsDue(m_Content->GetAnchoredPosition())) ShowVisibleTiles();
}

XRingMap::Block XRingMap::FindVisibleBlock() const {
    const RectTransform& view = *GetRectTransform();
    const Vector2 middle =
        m_Content->InverseTransformPoint(view.TransformPoint(view.GetRect().Center())).XY();
    const Vector2 half = view.GetSize() / 2 + Vector2{kRounding, kRounding};
    // y grows upwards from the content's top left corner, so depth is -y. With the middle at -300
    // and a view 200 high, the rows that end before 199.99 give the index of the first visible
    // row, and those that start by 400.01 give the one past the last.
    return {m_Rows.CountEndingBefore(-middle.y - half.y), m_Rows.CountStartingBy(-middle.y + half.y),
            m_Columns.CountEndingBefore(middle.x - half.x), m_Columns.CountStartingBy(middle.x + half.x)};
}

void XRingMap::ShowVisibleTiles() {
    const bool hasData = m_Refill.GetRound() > 0;
    if (!hasData || IsGone() || !m_Cells.GetTemplate()) return;
    m_Refill.Run([this] {
        const Block block = FindVisibleBlock();
        // If AddTiles was cut short, the block must not become m_Shown, for its missing tiles
        // would then be taken as present.
        if (AddTiles(block)) ParkTilesOutside(block);
    });
}

bool XRingMap::AddTiles(const Block& block) {
    const unsigned round = m_Refill.GetRound();
    for (int row = block.top; row < block.bottom; ++row)
        for (int column = block.left; column < block.right; ++column) {
            // With rows 0 to 2 shown and 1 to 3 wanted in the same columns, only row 3 gets new
            // cells.
            if (m_Shown.Has(row, column)) continue;
            const Ref<XRingCell> cell = m_Cells.Take({this, &XRingMap::SetUpCell});
            // Set-up calls m_OnNewCell, which may bind new data; the cell then belongs to no tile
            // of this round.
            if (round != m_Refill.GetRound()) {
                m_Cells.Park(cell, true);
            } else if (cell) {
                m_Tiles.push_back({row, column, cell});
                m_Cells.Show(cell, row * m_Columns.GetCount() + column,
                             {m_Columns.StartOf(column), -m_Rows.StartOf(row)});
            }
            if (round != m_Refill.GetRound() || IsGone()) return false;
        }
    return true;
}

void XRingMap::ParkTilesOutside(const Block& block) {
    m_Shown = block;
    std::erase_if(m_Tiles, [&](const Tile& tile) {
        if (block.Has(tile.row, tile.column)) return false;
        if (tile.cell) tile.cell->OnRecycle();
        m_Cells.Park(tile.cell, true);
        return true;
    });
}

void XRingMap::SetUpCell(XRingCell& cell) {
    // The positions that AddTiles passes on count from the content's top left corner, so the cell
    // must hang from there.
    HangByTopLeft(*cell.GetRectTransform());
    m_OnNewCell();
}

HALCYON_DESCRIBE(XRingMap) {
    type.Order(1)  // behind its scroll view
        .Implements<IBeginDragHandler>()
        .Implements<IDragHandler>()
        .Implements<IEndDragHandler>()
        .Setting("mItemTemplate", &XRingMap::m_Template)
        .Setting("firstVerticalOffset", &XRingMap::m_FirstY)
        .Setting("verticalCellCount", &XRingMap::m_RowCount)
        .Setting("verticalCellSpace", &XRingMap::m_RowGap)
        .Setting("firstHorizontalOffset", &XRingMap::m_FirstX)
        .Setting("horizontalCellCount", &XRingMap::m_ColumnCount)
        .Setting("horizontalCellSpace", &XRingMap::m_ColumnGap)
        .Method("SetCreateNewItemCallback", &XRingMap::SetCreateNewItemCallback)
        .Method("MoveToAnchoredPosition", &XRingMap::MoveToAnchoredPosition)
        .Method("OnBeginDrag", &XRingMap::OnBeginDrag)
        .Method("OnDrag", &XRingMap::OnDrag)
        .Method("OnEndDrag", &XRingMap::OnEndDrag);
}

}  // namespace halcyon
