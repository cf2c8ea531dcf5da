#pragma once

#include <deque>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "framework/objectpool/PoolLease.h"

namespace halcyon {

/// Points along the own player's path, one unit apart, and markers on the next few of them.
class PathMarkers {
public:
    ~PathMarkers() { StopRequests(); }

    void Lay(std::span<const Vector3> path);  ///< in place of the last one; the markers come in later frames
    /// When another point has become the nearest, the hindmost marker goes to the front.
    void Advance(Vector3 walker);
    void Clear();

    const std::vector<Vector3>& GetPoints() const { return m_Points; }
    int GetNearestIndex() const { return m_Nearest; }

private:
    void Place(PoolLease marker, std::size_t point);
    void StopRequests();

    std::vector<Vector3> m_Points;
    int m_Nearest = 0;
    std::deque<PoolLease> m_Markers;  // the hindmost first
    std::vector<Ptr<GameObjectRequest>> m_Requests;
};

}  // namespace halcyon
