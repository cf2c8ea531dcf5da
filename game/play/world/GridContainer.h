#pragma once

#include <vector>

#include "game/play/Forward.h"
#include "game/play/entity/GameEntity.h"
#include "game/play/world/CellGrid.h"

// Of the entities that the server shows, only those near the own player are drawn. Every entity stands in one
// cell; the scanner keeps the cells around the own player, and tells those who come into them or leave them.
// None of these classes keeps an entity alive.
namespace halcyon {

class AOIGrid final : public GridCell {
    HALCYON_CLASS(AOIGrid, GridCell)
public:
    using Super::Super;

    void EnterGrid(GameEntity& entity);  ///< out of the cell in which it stood
    void LeaveGrid(GameEntity& entity);
    /// A copy, which may be walked while they come and go.
    std::vector<Ptr<GameEntity>> GetEntities() const;
    const std::vector<Ref<GameEntity>>& Look() const { return m_Entities; }  ///< no copy
    int GetCount() const { return int(m_Entities.size()); }

private:
    std::vector<Ref<GameEntity>> m_Entities;
};

class AOIScanner final : public Counted {
    HALCYON_CLASS(AOIScanner, Counted)
public:
    void SetGridScanner(GameEntity* entity);  ///< whose cell is the middle of the view
    void SetGridContainer(GridContainer* container);

    /// The entity has come into another cell: it is judged, or the view moves with it.
    void OnChangeGrid(GameEntity& entity);
    bool IsInAOI(AOIGrid* cell) const;
    const std::vector<Ptr<AOIGrid>>& GetAOIs() const { return m_AOIs; }
    void Clear() { m_AOIs.clear(); }  ///< tells nobody

private:
    void Rescan(const AOIGrid* middle);

    Ref<GameEntity> m_Scanner;
    Ref<GridContainer> m_GridContainer;
    std::vector<Ptr<AOIGrid>> m_AOIs;  // in the order in which they came into view
};

class GridContainer final : public CellGrid<AOIGrid> {
    HALCYON_CLASS(GridContainer, Counted)
public:
    using CellGrid::CellGrid;

    void Add(GameEntity& entity);
    void UpdateGrid(GameEntity& entity);  ///< after it has moved
    void Remove(GameEntity& entity);      ///< tells nobody
    void Clear() override;

    void LookFrom(GameEntity& entity);  ///< it is the middle of the view from now on
    /// Without one, entities get their cells but are not judged.
    void SetScanner(Ptr<AOIScanner> scanner) { m_Scanner = std::move(scanner); }
    std::vector<Ptr<AOIGrid>> GetAOIGrids() const;
    /// All in view, without copies: `look` must neither move nor remove anybody.
    template <class Look>
    void LookAtAll(const Look& look) const {
        if (!m_Scanner) return;
        for (const Ptr<AOIGrid>& cell : m_Scanner->GetAOIs())
            for (const auto& standing : cell->Look())
                if (auto* entity = standing.Get()) look(*entity);
    }

private:
    void Place(GameEntity& entity, AOIGrid& cell);

    Ptr<AOIScanner> m_Scanner;
};

}  // namespace halcyon
