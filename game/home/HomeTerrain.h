#pragma once

#include <span>
#include <string_view>

#include "assets/facade/SimplePools.h"
#include "game/home/HomeCells.h"

namespace halcyon {

struct BuildTerrainCommand {
    int oldTerrain = 0, newTerrain = 0;
};

/// By block, how the ground differs from what it was when this was last empty.
class TerrainChanges : public OrderedMap<int, BuildTerrainCommand> {
public:
    void Record(int block, int oldTerrain, int newTerrain);
    int CountOf(int newTerrain) const;
};

/// The ground of the home, in blocks of 2 by 2 cells. Each is drawn as the piece that joins those of its four
/// neighbours that look like it. Without a home there are no blocks.
class HomeTerrain {
public:
    explicit HomeTerrain(HomeCells& cells) : m_Cells(cells) {}

    void Create();  ///< for the cells as they are now
    /// Which blocks show another piece than the plain one when they are surrounded. A file that ends too
    /// early is an Error; what was read holds.
    void ReadVariants(std::string_view templateFile);
    void Release();

    // From the server, an id for each cell. Too many are an Error, after all others have been applied.
    void SetTerrain(std::span<const int> terrains);  ///< draws nothing
    void UpdateTerrain(std::span<const int> terrains);
    void LoadTerrain();

    void ChangeTerrainBlock(int block, int terrainId);
    void StartPainting() { m_Painted.Clear(); }
    void GiveUpOnceTerrainChange();  ///< all since StartPainting
    void GiveUpAllTerrainChange();   ///< all since the last save
    void EditSaveSuccess() { m_Unsaved.Clear(); }
    const TerrainChanges& GetUnsaved() const { return m_Unsaved; }
    int GetTerrainChangeCount(int terrainId) const { return m_Unsaved.CountOf(terrainId); }

private:
    struct Block {
        int terrainId = 0, variantId = 0;
        Ptr<SimplePooledObject> object;
    };

    int GetCount() const { return int(m_Blocks.size()); }
    std::array<int, 4> GetNeighbors(int block) const;  // left, upper, right, lower; -1 for none
    int ChoosePiece(int block, int variantCount) const;
    template <class Store>
    void ForEachBlockOf(std::span<const int> terrains, const Store& store);
    void RefuseExcess(std::span<const int> terrains) const;
    void Write(int block, int terrainId);
    void MarkAround(int block);
    void DrawMarked();
    void Draw(int block);

    HomeCells& m_Cells;
    int m_Columns = 0;
    std::vector<Block> m_Blocks;
    Ref<SceneObject> m_Root;
    Ptr<SimplePools> m_Pools;
    TerrainChanges m_Painted, m_Unsaved;
    OrderedSet<int> m_Marked;  // to be drawn again
};

}  // namespace halcyon
