/*
 * Keeps one request with the navigator and a cursor into its result. SearchPath drops the pending
 * request and files a new one; OnFound stores the answer, rewinds the cursor and calls back. The
 * point methods then walk the stored path until Release forgets it.
 */
#include "game/stage/navigation/PathSeeker.h"

#include <algorithm>

#include "engine/navigation/Navigator.h"
#include "engine/object/ClassBuilder.h"
#include "game/stage/navigation/PathFindingManager.h"

namespace halcyon {

void PathSeeker::SearchPath(Vector3 start, Vector3 target, Callback<void()> done) {
    Cancel();
    m_Done = std::move(done);
    m_Navigator = PathFindingManager::GetInstance()->GetNavigator();
    m_Request = m_Navigator->FindPath(start, target, m_Tags, {this, &PathSeeker::OnFound});
}

// The cursor is rewound before the callback, which can thus read the new path from its start.
void PathSeeker::OnFound(const std::vector<Vector3>& path) {
    m_Path = path;
    m_Current = 0;
    m_Done();
}

void PathSeeker::Cancel() {
    if (m_Navigator) m_Navigator->Cancel(m_Request);
}

void PathSeeker::Release() {
    Cancel();
    m_Done = {};
    m_Path.reset();
}

const std::vector<Vector3>& PathSeeker::GetPath() const {
    static const std::vector<Vector3> kNone;
    return m_Path ? *m_Path : kNone;
}

Vector3 PathSeeker::GetCurrentPoint() const {
    return IsGetPath() ? (*m_Path)[std::min(m_Current, m_Path->size() - 1)] : Vector3{};
}
// The cursor may stand one past the last point, where GetCurrentPoint still gives the last: with 2
// points it goes 0, 1, 2 and stays.
void PathSeeker::ChangeToNextPoint() {
    m_Current = std::min(m_Current + 1, GetPath().size());
}

HALCYON_DESCRIBE(PathSeeker) {
    type.Property("TraversableTags", &PathSeeker::m_Tags)
        .Method("SearchPath", &PathSeeker::SearchPath, nullptr)
        .Method("Release", &PathSeeker::Release)
        .Method("IsValid", &PathSeeker::IsValid)
        .Method("IsGetPath", &PathSeeker::IsGetPath)
        .Method("GetPath", &PathSeeker::GetPath)
        .Method("GetCurrentPoint", &PathSeeker::GetCurrentPoint)
        .Method("ChangeToNextPoint", &PathSeeker::ChangeToNextPoint)
        .Method("CompletedAllPoints", &PathSeeker::CompletedAllPoints);
}

}  // namespace halcyon
