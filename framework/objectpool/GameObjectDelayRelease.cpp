/*
 * Keeps a list of objects with the time at which each is due, and hands them to the
 * GameObjectPools component on the same scene object. Time passes only through UpdateDelayRelease,
 * which must be called regularly; ReleaseAllNow empties the list without waiting.
 */
#include "framework/objectpool/GameObjectDelayRelease.h"

#include <algorithm>
#include <limits>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/objectpool/GameObjectPools.h"

namespace halcyon {

void GameObjectDelayRelease::DelayRelease(Ref<SceneObject> object, float seconds) {
    if (!object) return;
    if (Near(seconds, 0)) return GetComponent<GameObjectPools>()->DestroyObject(object);
    Ref<ReuseGameObject> marker = object->GetComponent<ReuseGameObject>();
    // An object already back in its pool must not be queued, or it could be taken back from its
    // next user.
    if (marker && marker->IsReleased()) return;
    // Leaves one entry per object. Queued at time 10 for 5 seconds and again at 12, it is due at
    // 17, not at 15.
    StopDelayRelease(object);
    m_Waiting.push_back({object, Clock::Time() + seconds});
}

bool GameObjectDelayRelease::StopDelayRelease(Ref<SceneObject> object) {
    return std::erase_if(m_Waiting, [&](const Waiting& waiting) { return waiting.object == object; }) > 0;
}

void GameObjectDelayRelease::UpdateDelayRelease() {
    ReleaseUntil(Clock::Time());
}
void GameObjectDelayRelease::ReleaseAllNow() {
    // Every due time is at or below infinity, so objects queued by hooks during the walk go too.
    ReleaseUntil(std::numeric_limits<double>::infinity());
}

/// Looks anew each time: giving back one object cancels others that hang below it.
void GameObjectDelayRelease::ReleaseUntil(double time) {
    // Entries whose object was destroyed count as due, which clears them out of the list.
    auto isDue = [&](const Waiting& waiting) { return waiting.due <= time || !waiting.object; };
    for (auto due = m_Waiting.begin(); (due = std::ranges::find_if(m_Waiting, isDue)) != m_Waiting.end();) {
        Ref<SceneObject> object = due->object;
        // The entry goes before the object is given back, because DestroyObject may change
        // m_Waiting and invalidate the iterator. That is also why the object is copied out first.
        m_Waiting.erase(due);
        if (object) GetComponent<GameObjectPools>()->DestroyObject(object);
    }
}

HALCYON_DESCRIBE(GameObjectDelayRelease) {
    type.Method("DelayRelease", &GameObjectDelayRelease::DelayRelease)
        .Method("StopDelayRelease", &GameObjectDelayRelease::StopDelayRelease)
        .Method("UpdateDelayRelease", &GameObjectDelayRelease::UpdateDelayRelease)
        .Method("ReleaseAllNow", &GameObjectDelayRelease::ReleaseAllNow);
}

}  // namespace halcyon
