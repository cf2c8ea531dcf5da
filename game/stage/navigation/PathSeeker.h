#pragma once

#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace halcyon {

class Navigator;

/// Asks for one path at a time and hands out its points. PathFindingManager lends them.
class PathSeeker final : public Component {
    HALCYON_CLASS(PathSeeker, Component)
public:
    void SetTraversableTags(int tags) { m_Tags = tags; }  ///< for the searches from now on
    /// In place of a pending search. Calls back in a later frame, also when there is no way.
    void SearchPath(Vector3 start, Vector3 target, Callback<void()> done);
    void Release();  ///< forgets search, callback and path

    bool IsValid() const { return m_Path.has_value(); }            ///< a search has ended
    bool IsGetPath() const { return m_Path && !m_Path->empty(); }  ///< and has found a way
    const std::vector<Vector3>& GetPath() const;

    Vector3 GetCurrentPoint() const;  ///< at first the start
    void ChangeToNextPoint();
    bool CompletedAllPoints() const { return m_Current + 1 >= GetPath().size(); }

private:
    void Cancel();
    void OnFound(const std::vector<Vector3>& path);

    int m_Tags = -1;
    Ref<Navigator> m_Navigator;
    std::int64_t m_Request = 0;
    Callback<void()> m_Done;
    std::optional<std::vector<Vector3>> m_Path;
    std::size_t m_Current = 0;
};

}  // namespace halcyon
