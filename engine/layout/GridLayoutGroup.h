/*
 * A layout group whose children share one cell size. The setters go through Change, which marks
 * the layout only when a value differs, and both axes are placed by the same Arrange.
 */
#pragma once

#include "engine/layout/LayoutGroup.h"

namespace halcyon {

/// Children as cells of one size, row by row.
class GridLayoutGroup : public LayoutGroup {
    HALCYON_CLASS(GridLayoutGroup, LayoutGroup)
public:
    Vector2 GetCellSize() const { return m_CellSize; }
    void SetCellSize(Vector2 size) { Change(m_CellSize, size); }
    Vector2 GetSpacing() const { return m_Spacing; }
    void SetSpacing(Vector2 spacing) { Change(m_Spacing, spacing); }
    int GetColumnCount() const { return m_ColumnCount; }  ///< 0: as many as fit
    void SetColumnCount(int count) { Change(m_ColumnCount, count); }

    void Measure(RectTransform::Axis axis) override;
    void SetLayoutHorizontal() override { Arrange(RectTransform::Horizontal); }
    void SetLayoutVertical() override { Arrange(RectTransform::Vertical); }

private:
    // At least 1, whatever the number of cells.
    int ColumnsOf(int cells) const;
    // Cells with the gaps between them, without padding; 0 for no cells.
    float LengthOf(int cells, RectTransform::Axis axis) const;
    void Arrange(RectTransform::Axis axis);

    Vector2 m_CellSize{100, 100}, m_Spacing;
    int m_ColumnCount = 0;
};

}  // namespace halcyon
