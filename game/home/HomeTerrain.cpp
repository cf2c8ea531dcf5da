/*
 * Keeps the ground as blocks and draws a piece for each that has a known earth. Create sizes the
 * blocks from the cells and has to run first; ReadVariants and SetTerrain fill them, and
 * LoadTerrain draws them. A block has three ids: the one shown, the one saved and the one to which
 * an undo returns. Later changes of the shown id mark the block and its neighbours in m_Marked,
 * and DrawMarked redraws these at the end of the operation.
 */
#include "game/home/HomeTerrain.h"

#include <algorithm>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Error.h"
#include "engine/core/Format.h"

namespace halcyon {
namespace {

constexpr float kBlockSize = 2 * HomeCells::CellSize;
constexpr float kRowDrop = 0.001f;  // so that pieces which overlap have an order
// The bits of all four neighbours in ChoosePiece: 1 + 2 + 4 + 8.
constexpr int kSurrounded = 15;

// Lowest byte first, whatever the machine's own order: 2c 01 00 00 gives 300. The view moves on by
// four bytes. Without the cast to uint8_t a byte above 127 could spill its sign over the higher
// ones.
std::int32_t TakeInt32(std::string_view& bytes) {
    if (bytes.size() < 4) throw Error("The home's template file ends too early");
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < 4; ++i)
        number |= std::uint32_t(std::uint8_t(bytes[i])) << 8 * i;
    bytes.remove_prefix(4);
    return std::int32_t(number);
}

}  // namespace

void HomeTerrain::Create() {
    // Whole blocks only: with 9 cells across there are 4 columns, and the last cell of a row
    // belongs to none.
    m_Columns = m_Cells.GetWidth() / 2;
    m_Blocks.resize(std::size_t(m_Columns * (m_Cells.GetHeight() / 2)));
    m_Root = SceneObject::New("TerrainRoot");
    m_Pools = Make<SimplePools>(m_Root->GetTransform());
}

void HomeTerrain::ReadVariants(std::string_view templateFile) {
    TakeInt32(templateFile);  // of no meaning
    for (int left = TakeInt32(templateFile); left > 0; --left) {
        // In 64 bits the product below cannot overflow, so a wild position is simply dropped by
        // the range check.
        const std::int64_t x = TakeInt32(templateFile);
        const std::int64_t block = x + std::int64_t(TakeInt32(templateFile)) * m_Columns;
        const int variantId = TakeInt32(templateFile);
        if (0 <= block && block < GetCount()) m_Blocks[block].variantId = variantId;
    }
}

void HomeTerrain::Release() {
    // Draw does not check its index, so no mark may outlive the blocks. With m_Blocks empty, the
    // loops over blocks do nothing until the next Create.
    m_Marked.Clear();
    m_Blocks.clear();
    m_Earths.clear();
    m_Pools = nullptr;
    if (m_Root) m_Root->Destroy();  // with all pieces, drawn or idle
    m_Root = nullptr;
}

// ---- The server's ground ----------------------------------------------------------------------------------

/// A block takes the id of the last of its cells that the list has.
template <class Store>
void HomeTerrain::ForEachBlockOf(std::span<const int> terrains, const Store& store) {
    const std::size_t width = std::size_t(m_Cells.GetWidth());
    for (int block = 0, row = 0; block < GetCount(); ++row)
        for (int column = 0; column < m_Columns; ++column, ++block) {
            // With 10 cells across, block 6 is column 1 of row 1. Its first cell is 22, and it
            // takes the id of cell 33, or of 32, 23 or 22 if the list ends sooner. If the list has
            // none of them, the block keeps its ids.
            const std::size_t first = 2 * (std::size_t(column) + std::size_t(row) * width);
            for (const std::size_t cell : {first + width + 1, first + width, first + 1, first})
                if (cell < terrains.size()) {
                    store(block, terrains[cell]);
                    break;
                }
        }
}

void HomeTerrain::RefuseExcess(std::span<const int> terrains) const {
    if (GetCount() > 0 && std::ssize(terrains) > m_Cells.GetCount())
        throw Error(
            Format("Out of range: {0} terrains for {1} cells", int(terrains.size()), m_Cells.GetCount()));
}

void HomeTerrain::SetTerrain(std::span<const int> terrains) {
    m_Cells.SetTerrainIds(terrains);
    ForEachBlockOf(terrains, [&](int block, int terrainId) {
        Block& own = m_Blocks[block];
        // With the three alike, nothing is unsaved and there is nothing to undo.
        own.terrainId = own.savedId = own.unpaintedId = terrainId;
    });
    RefuseExcess(terrains);
}

void HomeTerrain::UpdateTerrain(std::span<const int> terrains) {
    m_Cells.SetTerrainIds(terrains);
    ForEachBlockOf(terrains, [&](int block, int terrainId) {
        Accept(block, terrainId);
        // SetTerrainIds has just put the server's id into the cells, so a block with unsaved paint
        // needs its own written back.
        if (const int shown = m_Blocks[block].terrainId; shown != terrainId)
            m_Cells.SetTerrainGridTerrainId(block, shown);
    });
    DrawMarked();
    RefuseExcess(terrains);
}

/// This is the saved ground now. What the player has painted on it stays.
void HomeTerrain::Accept(int block, int terrainId) {
    Block& own = m_Blocks[block];
    const int old = std::exchange(own.savedId, terrainId);
    if (old == terrainId) return;
    own.unpaintedId = terrainId;  // no undo leads behind it
    // With 1 saved and 3 painted, a 2 from the server becomes the saved id while 3 stays on show.
    // Had the block still shown 1, it would turn to 2.
    if (own.terrainId != old) return;
    own.terrainId = terrainId;
    MarkAround(block);
}

void HomeTerrain::LoadTerrain() {
    for (int block = 0; block < GetCount(); ++block)
        Draw(block);
}

// ---- Painting ---------------------------------------------------------------------------------------------

void HomeTerrain::ChangeTerrainBlock(int block, int terrainId) {
    if (block < 0 || block >= GetCount() || m_Blocks[block].terrainId == terrainId) return;
    Write(block, terrainId);
    DrawMarked();
}

void HomeTerrain::StartPainting() {
    for (Block& block : m_Blocks)
        block.unpaintedId = block.terrainId;
}

void HomeTerrain::GiveUpOnceTerrainChange() {
    for (int block = 0; block < GetCount(); ++block)
        Write(block, m_Blocks[block].unpaintedId);
    DrawMarked();
}

void HomeTerrain::GiveUpAllTerrainChange() {
    // The undo point moves to the saved id as well, so a later GiveUpOnceTerrainChange does not
    // bring the paint back.
    for (int block = 0; block < GetCount(); ++block)
        Write(block, m_Blocks[block].unpaintedId = m_Blocks[block].savedId);
    DrawMarked();
}

HomeTerrain::Changes HomeTerrain::GetUnsaved() const {
    Changes changes;
    for (int block = 0; block < GetCount(); ++block)
        if (m_Blocks[block].terrainId != m_Blocks[block].savedId)
            changes.Add(block, m_Blocks[block].terrainId);
    return changes;
}

int HomeTerrain::GetTerrainChangeCount(int terrainId) const {
    return int(std::ranges::count_if(m_Blocks, [&](const Block& block) {
        return block.terrainId == terrainId && block.savedId != terrainId;
    }));
}

int HomeTerrain::GetSavedTerrain(int block) const {
    return 0 <= block && block < GetCount() ? m_Blocks[block].savedId : 0;
}

void HomeTerrain::AcceptSave(const Changes& saved) {
    for (const auto& [block, terrainId] : saved) {
        Accept(block, terrainId);
        // A block painted again after the request was sent keeps the newer id and stays unsaved.
        m_Cells.SetTerrainGridTerrainId(block, m_Blocks[block].terrainId);
    }
    DrawMarked();
}

void HomeTerrain::Write(int block, int terrainId) {
    // Blocks that already have the id are not marked, so a give-up redraws just what differs and
    // its surroundings. The index must be in range.
    if (std::exchange(m_Blocks[block].terrainId, terrainId) == terrainId) return;
    m_Cells.SetTerrainGridTerrainId(block, terrainId);
    MarkAround(block);
}

// ---- Drawing ----------------------------------------------------------------------------------------------

const EarthCVO* HomeTerrain::FindEarth(int terrainId) const {
    if (terrainId <= 0) return nullptr;
    const auto known = m_Earths.find(terrainId);
    if (known != m_Earths.end()) return known->second;
    // A null is stored too, which keeps a missing row from being looked up again.
    return m_Earths[terrainId] = GetTable<EarthCTable>().getByID(terrainId);
}

bool HomeTerrain::LookAlike(int terrainId, int otherId) const {
    if (terrainId == otherId) return true;
    const EarthCVO *one = FindEarth(terrainId), *other = FindEarth(otherId);
    return one && other && one->earthRes == other->earthRes;
}

std::array<int, 4> HomeTerrain::GetNeighbors(int block) const {
    const int x = block % m_Columns;
    // The column checks keep the end of a row from joining the start of the next. With 5 columns
    // and 20 blocks, block 5 gives -1, 10, 6, 0. ChoosePiece turns this order into bits, so
    // changing it would pick other prefabs.
    return {x > 0 ? block - 1 : -1, block + m_Columns < GetCount() ? block + m_Columns : -1,
            x < m_Columns - 1 ? block + 1 : -1, block >= m_Columns ? block - m_Columns : -1};
}

int HomeTerrain::ChoosePiece(int block, int variantCount) const {
    const Block& own = m_Blocks[block];
    int mask = 0, bit = 1;
    for (const int neighbor : GetNeighbors(block)) {
        if (neighbor >= 0 && LookAlike(own.terrainId, m_Blocks[neighbor].terrainId)) mask |= bit;
        bit <<= 1;
    }
    // Like neighbours on the left and right alone give 1 + 4 = 5. A surrounded block with variant
    // 2 gives 17 if the earth has at least 2 versions, otherwise the plain 15.
    const bool hasVariant = mask == kSurrounded && 0 <= own.variantId && own.variantId <= variantCount;
    return hasVariant ? mask + own.variantId : mask;
}

void HomeTerrain::MarkAround(int block) {
    m_Marked.Add(block);
    // Their pieces depend on this block's terrain too.
    for (const int neighbor : GetNeighbors(block))
        if (neighbor >= 0) m_Marked.Add(neighbor);
}

void HomeTerrain::DrawMarked() {
    for (const int block : m_Marked)
        Draw(block);
    m_Marked.Clear();
}

void HomeTerrain::Draw(int block) {
    Ptr<SimplePooledObject>& object = m_Blocks[block].object;
    // The old piece goes back before the earth is looked up, so a block without a known earth ends
    // up bare.
    if (object) m_Pools->ReleasePooledObject(std::exchange(object, nullptr));
    const EarthCVO* earth = FindEarth(m_Blocks[block].terrainId);
    if (!earth) return;

    if (m_Root && !TableUtil::isEmptyString(earth->earthRes))
        object = m_Pools->GetPooledObject("Home/Terrain/" + earth->earthRes +
                                          std::to_string(ChoosePiece(block, earth->versionNum)) + ".prefab");
    if (object) {
        const float x = float(block % m_Columns), y = float(block / m_Columns);
        object->GetGameObject()->GetTransform()->SetPosition({kBlockSize * x, -kRowDrop * y, kBlockSize * y});
    }
    m_Cells.SetTerrainWalkable(block, earth->walkable);
}

}  // namespace halcyon
