#pragma once

#include "engine/events/PointerEvent.h"
#include "ui/list/RingCells.h"
#include "ui/list/RingRefill.h"
#include "ui/list/RingRows.h"
#include "ui/widget/XBaseComponentGroup.h"

namespace halcyon {

class ScrollView;

/// A large grid of equal tiles in the scroll view of its object, of which only those in view have a cell.
/// Items count row by row from the top left.
class XRingMap final : public XBaseComponentGroup,
                       public IBeginDragHandler,
                       public IDragHandler,
                       public IEndDragHandler {
    HALCYON_CLASS(XRingMap, XBaseComponentGroup)
public:
    void SetData(const Value& provider) override;  ///< an XUIDataList; it scrolls back to the corner
    Value GetData() override { return m_Cells.GetProvider(); }
    /// Counts from the next data on.
    void SetGrid(int rows, int columns) { m_RowCount = rows, m_ColumnCount = columns; }
    void SetCreateNewItemCallback(Callback<void()> callback) { m_OnNewCell = std::move(callback); }
    void MoveToAnchoredPosition(float x, float y);  ///< the cells follow at once

    // It sees every move of the content, whoever makes it.
    void OnBeginDrag(PointerEvent&) override { m_Refill.Ask(); }
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent&) override {}

protected:
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    void OnEnabled() override { m_Refill.Ask(); }  // it may have been resized meanwhile
    void OnRectChanged() override { m_Refill.Ask(); }
    void OnLateFrame() override;

private:
    /// Rows and columns, the last ones left out.
    struct Block {
        int top = 0, bottom = 0, left = 0, right = 0;
        bool Has(int row, int column) const {
            return row >= top && row < bottom && column >= left && column < right;
        }
    };
    struct Tile {
        int row, column;
        Ref<XRingCell> cell;
    };

    void LayOut();
    Block FindVisibleBlock() const;
    void ShowVisibleTiles();
    bool AddTiles(const Block& block);  ///< false when a script has bound other data meanwhile
    void ParkTilesOutside(const Block& block);
    void SetUpCell(XRingCell& cell);

    Ref<SceneObject> m_Template;
    float m_FirstY = 0, m_FirstX = 0;
    int m_RowCount = 1, m_ColumnCount = 1, m_RowGap = 0, m_ColumnGap = 0;

    Ref<ScrollView> m_View;
    Ref<RectTransform> m_Content;
    RingCells m_Cells;
    RingRows m_Rows, m_Columns;  // rows count downward
    Block m_Shown;
    std::vector<Tile> m_Tiles;
    RingRefill m_Refill;
    Callback<void()> m_OnNewCell;
};

}  // namespace halcyon
