#pragma once

#include <deque>
#include <optional>

#include "engine/navigation/NavMap.h"
#include "engine/navigation/PathSearch.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// Holds the map, and searches paths on it in the order asked, within a budget for each frame.
class Navigator final : public Component {
    HALCYON_CLASS(Navigator, Component)
public:
    using WhenFound = Callback<void(const std::vector<Vector3>& path)>;

    const NavMap& GetMap() const { return m_Map; }
    void SetMap(NavMap map);  ///< what is being searched starts anew on it

    /// Between the allowed places nearest to the two points. Answers in a later frame, with no points where
    /// there is no way. The number is for `Cancel`, and never 0.
    std::int64_t FindPath(Vector3 from, Vector3 to, int tags, WhenFound found);
    void Cancel(std::int64_t request);

protected:
    void OnFrame() override;

private:
    struct Request {
        std::int64_t number, frame;
        Vector2 from, to;
        NavFilter filter;
        WhenFound found;
    };
    std::int64_t GetMapVersion() const;

    NavMap m_Map;
    std::deque<Request> m_Requests;
    std::int64_t m_LastNumber = 0;
    PathSearch m_Search;
    std::optional<std::int64_t> m_SearchedVersion;  // while the search is that of the first request
};

}  // namespace halcyon
