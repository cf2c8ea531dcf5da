#pragma once

#include <span>
#include <string_view>
#include <unordered_map>

#include "assets/facade/SimplePools.h"
#include "game/home/HomeCells.h"

namespace halcyon {

struct EarthCVO;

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
    void StartPainting();
    void GiveUpOnceTerrainChange();  ///< all since StartPainting, but nothing that is saved
    void GiveUpAllTerrainChange();   ///< all that is not saved
    /// By block, what the server does not have yet.
    using Changes = OrderedMap<int, int>;
    Changes GetUnsaved() const;
    int GetTerrainChangeCount(int terrainId) const;  ///< unsaved blocks of that terrain
    int GetSavedTerrain(int block) const;
    void AcceptSave(const Changes& saved);

    const EarthCVO* FindEarth(int terrainId) const;  ///< one that is missing is logged once in a visit

private:
    struct Block {
        int terrainId = 0;
        int savedId = 0, unpaintedId = 0;  // as the server has it; as it was when the painting began
        int variantId = 0;
        Ptr<SimplePooledObject> object;
    };

    int GetCount() const { return int(m_Blocks.size()); }
    std::array<int, 4> GetNeighbors(int block) const;  // left, upper, right, lower; -1 for none
    int ChoosePiece(int block, int variantCount) const;
    template <class Store>
    void ForEachBlockOf(std::span<const int> terrains, const Store& store);
    void RefuseExcess(std::span<const int> terrains) const;
    bool LookAlike(int terrainId, int otherId) const;
    void Accept(int block, int terrainId);
    void Write(int block, int terrainId);
    void MarkAround(int block);
    void DrawMarked();
    void Draw(int block);

    HomeCells& m_Cells;
    int m_Columns = 0;
    std::vector<Block> m_Blocks;
    Ref<SceneObject> m_Root;
    Ptr<SimplePools> m_Pools;
    OrderedSet<int> m_Marked;  // to be drawn again
    mutable std::unordered_map<int, const EarthCVO*> m_Earths;
};

}  // namespace halcyon
