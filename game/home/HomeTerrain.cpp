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
constexpr int kSurrounded = 15;

const EarthCVO* FindEarth(int terrainId) {
    return terrainId > 0 ? GetTable<EarthCTable>().getByID(terrainId) : nullptr;
}

bool LookAlike(int terrainId, int otherId) {
    if (terrainId == otherId) return true;
    const EarthCVO *one = FindEarth(terrainId), *other = FindEarth(otherId);
    return one && other && one->earthRes == other->earthRes;
}

std::int32_t TakeInt32(std::string_view& bytes) {
    if (bytes.size() < 4) throw Error("The home's template file ends too early");
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < 4; ++i)
        number |= std::uint32_t(std::uint8_t(bytes[i])) << 8 * i;
    bytes.remove_prefix(4);
    return std::int32_t(number);
}

}  // namespace

void TerrainChanges::Record(int block, int oldTerrain, int newTerrain) {
    BuildTerrainCommand* command = Find(block);
    if (!command)
        Add(block, {oldTerrain, newTerrain});
    else if (command->oldTerrain == newTerrain)
        Erase(block);
    else
        command->newTerrain = newTerrain;
}

int TerrainChanges::CountOf(int newTerrain) const {
    int count = 0;
    for (const auto& [block, command] : *this)
        count += command.newTerrain == newTerrain;
    return count;
}

void HomeTerrain::Create() {
    m_Columns = m_Cells.GetWidth() / 2;
    m_Blocks.resize(std::size_t(m_Columns * (m_Cells.GetHeight() / 2)));
    m_Root = SceneObject::New("TerrainRoot");
    m_Pools = Make<SimplePools>(m_Root->GetTransform());
}

void HomeTerrain::ReadVariants(std::string_view templateFile) {
    TakeInt32(templateFile);  // of no meaning
    for (int left = TakeInt32(templateFile); left > 0; --left) {
        const std::int64_t x = TakeInt32(templateFile);
        const std::int64_t block = x + std::int64_t(TakeInt32(templateFile)) * m_Columns;
        const int variantId = TakeInt32(templateFile);
        if (0 <= block && block < GetCount()) m_Blocks[block].variantId = variantId;
    }
}

void HomeTerrain::Release() {
    m_Painted.Clear();
    m_Unsaved.Clear();
    m_Marked.Clear();
    m_Blocks.clear();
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
    ForEachBlockOf(terrains, [&](int block, int terrainId) { m_Blocks[block].terrainId = terrainId; });
    RefuseExcess(terrains);
}

void HomeTerrain::UpdateTerrain(std::span<const int> terrains) {
    m_Cells.SetTerrainIds(terrains);
    ForEachBlockOf(terrains, [&](int block, int terrainId) {
        // This is the saved ground now: no undo leads behind it.
        if (!m_Painted.IsEmpty()) m_Painted.Erase(block);
        if (!m_Unsaved.IsEmpty()) m_Unsaved.Erase(block);
        if (std::exchange(m_Blocks[block].terrainId, terrainId) != terrainId) MarkAround(block);
    });
    DrawMarked();
    RefuseExcess(terrains);
}

void HomeTerrain::LoadTerrain() {
    for (int block = 0; block < GetCount(); ++block)
        Draw(block);
}

// ---- Painting ---------------------------------------------------------------------------------------------

void HomeTerrain::ChangeTerrainBlock(int block, int terrainId) {
    if (block < 0 || block >= GetCount() || m_Blocks[block].terrainId == terrainId) return;
    m_Painted.Record(block, m_Blocks[block].terrainId, terrainId);
    m_Unsaved.Record(block, m_Blocks[block].terrainId, terrainId);
    Write(block, terrainId);
    DrawMarked();
}

void HomeTerrain::GiveUpOnceTerrainChange() {
    for (const auto& [block, command] : m_Painted) {
        m_Unsaved.Record(block, command.newTerrain, command.oldTerrain);
        Write(block, command.oldTerrain);
    }
    m_Painted.Clear();
    DrawMarked();
}

void HomeTerrain::GiveUpAllTerrainChange() {
    for (const auto& [block, command] : m_Unsaved)
        Write(block, command.oldTerrain);
    m_Unsaved.Clear();
    m_Painted.Clear();
    DrawMarked();
}

void HomeTerrain::Write(int block, int terrainId) {
    m_Blocks[block].terrainId = terrainId;
    m_Cells.SetTerrainGridTerrainId(block, terrainId);
    MarkAround(block);
}

// ---- Drawing ----------------------------------------------------------------------------------------------

std::array<int, 4> HomeTerrain::GetNeighbors(int block) const {
    const int x = block % m_Columns;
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
    const bool hasVariant = mask == kSurrounded && 0 <= own.variantId && own.variantId <= variantCount;
    return hasVariant ? mask + own.variantId : mask;
}

void HomeTerrain::MarkAround(int block) {
    m_Marked.Add(block);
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
