/*
 * Answers path requests from the front of a queue, one at a time, under a step budget for the
 * frame. The requests share a single search, so `m_SearchedVersion` records the map version its
 * state was built on; clearing it makes `OnFrame` start the front request afresh.
 */
#include "engine/navigation/Navigator.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/navigation/Flat.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

constexpr int kNodesPerFrame = 10000;  // about a millisecond

void Navigator::SetMap(NavMap map) {
    m_Map = std::move(map);
    m_SearchedVersion.reset();
}

std::int64_t Navigator::FindPath(Vector3 from, Vector3 to, int tags, WhenFound found) {
    m_Requests.push_back(
        {++m_LastNumber, Clock::FrameNumber(), ToFlat(from), ToFlat(to), {tags}, std::move(found)});
    return m_LastNumber;
}

void Navigator::Cancel(std::int64_t request) {
    const auto place = std::ranges::find(m_Requests, request, &Request::number);
    if (place == m_Requests.end()) return;
    if (place == m_Requests.begin()) m_SearchedVersion.reset();
    m_Requests.erase(place);
}

std::int64_t Navigator::GetMapVersion() const {
    std::int64_t version = 0;
    for (const auto& graph : m_Map.GetGraphs())
        version += graph->GetVersion();
    return version;
}

void Navigator::OnFrame() {
    int budget = kNodesPerFrame;
    // Requests are queued in the order of their frames, so when the front one is from this frame,
    // the rest are too. This also holds back what a callback asks for below.
    while (budget > 0 && !m_Requests.empty() && m_Requests.front().frame != Clock::FrameNumber()) {
        const Request& request = m_Requests.front();
        // An unset version equals no number, so a new request and a changed map both lead to a
        // start here.
        if (const std::int64_t version = GetMapVersion();
            std::exchange(m_SearchedVersion, version) != version)
            m_Search.Start(m_Map.FindNearest(request.from, request.filter),
                           m_Map.FindNearest(request.to, request.filter), request.filter);
        if (!m_Search.Advance(budget)) return;

        std::vector<Vector3> path;
        for (const Vector2 point : m_Search.GetPath())
            path.push_back(FromFlat(point));
        // Copied out because `Cancel` erases the request that `request` refers to. Erasing before
        // the call lets the callback ask, cancel or set a map without meeting its own request.
        const WhenFound found = request.found;
        Cancel(request.number);
        found(path);
    }
}

HALCYON_DESCRIBE(Navigator) {}

}  // namespace halcyon
