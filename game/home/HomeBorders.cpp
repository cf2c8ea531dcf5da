/*
 * Create ties each range row of the scene group to its border object and that object's wall.
 * Unlock switches the border off and opens the cells, and FollowPlayer shows the walls of locked
 * ranges near the player. It compares with the last near edge, kept in m_NearEdge, so that steps
 * which change nothing there cost no pass over the ranges.
 */
#include "game/home/HomeBorders.h"

#include <algorithm>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Numbers.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

constexpr float kNearEdge = 1;  // world units
constexpr int kNearWall = 2;    // cells

CellRect CellsOf(const HomeRangeCVO& row) {
    return {row.MinX(), row.MinY(), row.MaxX(), row.MaxY()};
}

Ref<SceneObject> FindBelow(Ref<SceneObject> object, std::string_view path) {
    const Ref<Transform> found = object ? object->GetTransform()->Find(path) : nullptr;
    return found ? found->GetObject() : nullptr;
}

int FindNearEdge(float place, int first, int last) {
    if (place - float(first) * HomeCells::CellSize < kNearEdge) return first;
    return float(last + 1) * HomeCells::CellSize - place < kNearEdge ? last : -1;
}

int ToCell(float place) {
    return ClampToInt(place / HomeCells::CellSize);
}

}  // namespace

bool HomeBorders::HomeRange::IsNearBorder(int x, int y) const {
    // Up to two cells outside either edge, the edge cell included: a range from 10 to 19 takes 8
    // to 10 and 19 to 21. The Contains calls then check only the other axis.
    const auto isBeside = [](int place, int first, int last) {
        return (first - kNearWall <= place && place <= first) || (last <= place && place <= last + kNearWall);
    };
    return !isUnlocked && ((isBeside(x, cells.minX, cells.maxX) && cells.Contains(cells.minX, y)) ||
                           (isBeside(y, cells.minY, cells.maxY) && cells.Contains(x, cells.minY)));
}

void HomeBorders::Create(int sceneGroupId) {
    const Ref<SceneObject> root = SceneObject::Find("Border");
    for (const HomeRangeCVO* row : GetTable<HomeRangeCTable>().getListByIndex(sceneGroupId)) {
        const Ref<SceneObject> border =
            TableUtil::isEmptyString(row->wallObj) ? nullptr : FindBelow(root, row->wallObj);
        if (border) border->SetActive(true);  // the level may stand from a visit to a larger home
        // isUnlocked starts false here, so Create has to run before the Unlock calls.
        m_Ranges[row->key] = {CellsOf(*row), border, FindBelow(border, "Wall")};
    }
    SetAllBorderWallVisible(false);
}

bool HomeBorders::Unlock(int rangeId) {
    const HomeRangeCVO* row = GetTable<HomeRangeCTable>().getByID(rangeId);
    if (!row) return false;
    if (HomeRange* range = m_Ranges.Find(rangeId)) {
        range->isUnlocked = true;
        if (range->border) range->border->SetActive(false);
    }
    // Also for a range without an entry or a border: the cells depend on the row alone.
    m_Cells.Unlock(CellsOf(*row));
    return true;
}

bool HomeBorders::FollowPlayer(Vector3 position) {
    const CellRect area = m_Cells.GetUnlockedRect();
    const std::pair edge{FindNearEdge(position.x, area.minX, area.maxX),
                         FindNearEdge(position.z, area.minY, area.maxY)};
    if (std::exchange(m_NearEdge, edge) == edge) return false;
    for (const auto& [id, range] : m_Ranges)
        if (range.wall) range.wall->SetActive(range.IsNearBorder(ToCell(position.x), ToCell(position.z)));
    return true;
}

void HomeBorders::SetAllBorderWallVisible(bool isVisible) {
    m_NearEdge = kNoEdge;  // so that the next look at the player shows what is near him
    for (const auto& [id, range] : m_Ranges)
        if (range.wall) range.wall->SetActive(isVisible);
}

}  // namespace halcyon
