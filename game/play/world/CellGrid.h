#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <unordered_map>

#include "engine/core/Math.h"
#include "engine/object/ValueList.h"
#include "engine/script/ScriptStack.h"

namespace halcyon {

/// A square of the ground. The one of index 0 has the origin in its middle.
class GridCell : public Counted {
    HALCYON_CLASS(GridCell, Counted)
public:
    GridCell(int x, int z) : m_X(x), m_Z(z) {}
    int GetIndexX() const { return m_X; }
    int GetIndexZ() const { return m_Z; }

    /// Of a coordinate; on an edge the even one.
    static int IndexOf(float coordinate, float cellSize);
    static std::int64_t MakeKey(int x, int z) { return std::int32_t(unsigned(x) * 1000000u + unsigned(z)); }

private:
    const int m_X, m_Z;
};

/// The ground in cells of one size, each made when it is first asked for. Entities have such a grid, and so
/// has the scenery; `Cell` derives from GridCell and says what stands in it.
template <class Cell>
class CellGrid : public Counted {
public:
    static constexpr int kReach = 2;  ///< cells that are seen to each side
    using Window = std::array<Ptr<Cell>, (2 * kReach + 1) * (2 * kReach + 1)>;
    using Cells = std::unordered_map<std::int64_t, Ptr<Cell>>;

    explicit CellGrid(float size) : m_Size(size) {}

    Cell* GetGridByPos(Vector3 position) {
        return GetGridByIndex(GridCell::IndexOf(position.x, m_Size), GridCell::IndexOf(position.z, m_Size));
    }
    Cell* GetGridByIndex(int x, int z) {
        Ptr<Cell>& cell = m_Cells[GridCell::MakeKey(x, z)];
        if (!cell) cell = Make<Cell>(x, z);
        return cell.Get();
    }
    /// From west to east, and in each column from south to north. Around no cell it is empty.
    Window GetAroundGrid(const Cell* middle) {
        Window window;
        if (!middle) return window;
        auto slot = window.begin();
        for (std::int64_t x = -kReach; x <= kReach; ++x)
            for (std::int64_t z = -kReach; z <= kReach; ++z)
                *slot++ = GetGridByIndex(int(middle->GetIndexX() + x), int(middle->GetIndexZ() + z));
        return window;
    }

    /// What has changed by a window's move: leaves the cells that it has lost in `before`, and those that it
    /// has won in `now`. In the place of all others there is nothing.
    static void KeepChanges(auto& before, Window& now) {
        for (Ptr<Cell>& cell : before)
            if (const auto same = std::ranges::find(now, cell.Get(), &Ptr<Cell>::Get); same != now.end())
                cell = *same = nullptr;
    }

    virtual void Clear() { m_Cells.clear(); }
    void ResetSize(float size) {
        Clear();
        m_Size = size > 0 ? size : kFallbackSize;
    }
    float getSize() const { return m_Size; }
    const Cells& getAllGrids() const { return m_Cells; }

protected:
    /// What scripts know of every grid.
    template <class Grid>
    static ClassBuilder<Grid>& DescribeGrid(ClassBuilder<Grid>& type) {
        return type.template Constructor<float>()
            .Method("GetGridByPos", &CellGrid::GetGridByPos)
            .Method("GetGridByIndex", &CellGrid::GetGridByIndex)
            .Method("GetAroundGrid", &CellGrid::FillAroundGrid, Value())
            .Method("Clear", &CellGrid::Clear)
            .Method("Release", &CellGrid::Clear)
            .Method("ResetSize", &CellGrid::ResetSize)
            .Method("getSize", &CellGrid::getSize)
            .Method("getAllGrids", &CellGrid::PushCells);
    }

private:
    static constexpr float kFallbackSize = 30;

    /// Answers the list that it was given, or a new one.
    Value FillAroundGrid(Cell* middle, ItemList* given) {
        const Ptr<ValueList> made = given ? nullptr : Make<ValueList>();
        ItemList& list = given ? *given : *made;
        list.Clear();
        for (const Ptr<Cell>& cell : GetAroundGrid(middle))
            list.Add(cell);
        return dynamic_cast<Object*>(&list);
    }

    void PushCells(ScriptStack& stack) const {
        stack.PushNewTable(0, int(m_Cells.size()));
        for (const auto& [key, cell] : m_Cells) {
            stack.PushObject(cell.Get());
            stack.SetItem(key);
        }
    }

    float m_Size;
    Cells m_Cells;
};

}  // namespace halcyon
