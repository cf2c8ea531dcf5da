/*
 * Turns a path into points one unit apart and keeps a short row of pooled markers on those ahead
 * of the walker. Lay replaces everything and requests the markers. Each one that arrives takes the
 * next free point, counted from the nearest. Advance then moves markers from the back of the row
 * to its front.
 */
#include "game/play/world/PathMarkers.h"

#include <algorithm>
#include <utility>

#include "game/play/entity/Ground.h"
#include "game/stage/navigation/TerrainUtil.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {

namespace {
constexpr const char* kMarker = "UI/Prefab/map/PathItem.prefab";
constexpr std::size_t kMostMarkers = 20;
}  // namespace

void PathMarkers::Lay(std::span<const Vector3> path) {
    Clear();
    m_Nearest = 0;
    float walked = 0;  // since the last point
    // The remainder of a leg carries over the corner. Legs of 2.5 and 1.7 give points at 1 and 2,
    // then at 0.5 and 1.5 into the second leg, with 0.2 left over.
    for (std::size_t corner = 1; corner < path.size(); ++corner) {
        const Vector3 from = path[corner - 1], leg = path[corner] - from, direction = leg.Normalized();
        const float total = walked + leg.Length();
        const int count = int(total);
        for (int i = 1; i <= count; ++i)
            m_Points.push_back(from + direction * (float(i) - walked));
        walked = total - float(count);
    }

    const auto arrived = [this](Ref<SceneObject> marker) {
        if (!marker) return;
        if (const Ref<UIRoot> hud = UIRoot::GetInstance())
            hud->Add<&UIRoot::m_PathContainer>(marker->GetTransform());
        Place(PoolLease(marker), m_Markers.size() + m_Nearest);
    };
    while (m_Requests.size() < std::min(m_Points.size(), kMostMarkers))
        m_Requests.push_back(PoolManager::LoadGameObjectAsync(kMarker, arrived));
}

void PathMarkers::Advance(Vector3 walker) {
    const auto distance = [walker](Vector3 point) { return SquaredDistance(point, walker); };
    const int nearest = int(std::ranges::min_element(m_Points, {}, distance) - m_Points.begin());
    // The index is stored even while no marker has come, because late arrivals count from it.
    if (std::exchange(m_Nearest, nearest) == nearest || m_Markers.empty()) return;
    const PoolLease hindmost = m_Markers.front();
    m_Markers.pop_front();
    // With 20 markers and nearest point 5, the moved one lands on 19 + 5 = 24.
    Place(hindmost, m_Markers.size() + nearest);
}

void PathMarkers::Place(PoolLease marker, std::size_t point) {
    // Near the end of the path no point is left, so the row shrinks.
    if (point >= m_Points.size()) return marker.GiveBack();
    Vector3 position = m_Points[point];
    TerrainUtil::GetGroundY(position);
    marker.Get()->GetTransform()->SetPosition(position);
    marker.Get()->SetActive(true);
    m_Markers.push_back(marker);
}

void PathMarkers::Clear() {
    // Stopped first, so that no late marker joins the emptied row.
    StopRequests();
    m_Points.clear();
    for (PoolLease& marker : std::exchange(m_Markers, {}))
        marker.GiveBack();
}

void PathMarkers::StopRequests() {
    for (const Ptr<GameObjectRequest>& request : std::exchange(m_Requests, {}))
        request->StopRequest();
}

}  // namespace halcyon
