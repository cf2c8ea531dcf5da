/*
 * Steps the running tweens once per pass, in the order they were added. Add gives a tween its
 * place in the list and files it under its target's id; Remove leaves a null there, so places stay
 * valid during a pass, and the next Run closes the gaps first.
 */
#include "engine/tween/TweenRunner.h"

#include "engine/core/Boundary.h"
#include "engine/core/Clock.h"

namespace halcyon {

TweenRunner& TweenRunner::Get() {
    // Not destroyed at exit, so static objects that go later can still call it.
    static TweenRunner& runner = *new TweenRunner;
    return runner;
}

void TweenRunner::Add(Tween& tween) {
    if (tween.m_Place >= 0) return;
    tween.m_Place = int(m_Tweens.size());
    m_Tweens.push_back(&tween);
    // Needs m_Place to be set already, as a tween without a place is not filed.
    SetTargetId(tween, tween.m_TargetId);
    tween.Resume();
}

void TweenRunner::Remove(Tween& tween) {
    if (tween.m_Place < 0) return;
    int place = std::exchange(tween.m_Place, -1);
    Unfile(tween);
    ++m_Gaps;
    m_Tweens[place] = nullptr;  // may free it
}

void TweenRunner::SetTargetId(Tween& tween, int id) {
    // Has to come first: the old entry is found by the old m_TargetId.
    Unfile(tween);
    tween.m_TargetId = id;
    if (id == 0 || tween.m_Place < 0) return;
    const std::pair key{id, tween.GetInstanceId()};
    if (!m_SpareNodes.empty()) {
        m_SpareNodes.back().key() = key;
        m_ByTarget.insert(std::move(m_SpareNodes.back()));
        m_SpareNodes.pop_back();
    }
    // A reused node still points to its former tween, so the value is written in either case.
    m_ByTarget[key] = &tween;
}

void TweenRunner::Unfile(const Tween& tween) {
    if (auto node = m_ByTarget.extract({tween.m_TargetId, tween.GetInstanceId()}))
        m_SpareNodes.push_back(std::move(node));
}

std::vector<Ptr<Tween>> TweenRunner::FindAllOf(const Ref<Object>& target) const {
    std::vector<Ptr<Tween>> found;
    if (!target) return found;
    const int id = target.Get()->GetInstanceId();
    for (auto next = m_ByTarget.lower_bound({id, 0}); next != m_ByTarget.end() && next->first.first == id;
         ++next)
        found.push_back(next->second);
    return found;
}

void TweenRunner::Run() {
    if (m_Gaps > 0) Compact();
    const double scaled = Clock::Time(), unscaled = Clock::UnscaledTime();
    // The count is taken beforehand, so a tween started by a notice waits for the next pass.
    // Indexing stays valid if the list grows.
    for (std::size_t i = 0, count = m_Tweens.size(); i < count; ++i) {
        Ptr<Tween> tween = m_Tweens[i];  // its notices may kill it
        if (!tween) continue;
        if (tween->HasLostTarget()) tween->Kill();  // also one that stands still
        if (!tween || tween->m_IsPaused) continue;
        if (!Guarded("tween", [&] { tween->Advance(tween->m_IsUnscaled ? unscaled : scaled); }))
            tween->Kill();
    }
}

void TweenRunner::Compact() {
    std::size_t end = 0;
    for (Ptr<Tween>& tween : m_Tweens)
        if (tween) {
            // With A, gap, B, the tween B moves to place 1 and the gap to the end, where resize
            // drops it.
            tween->m_Place = int(end);
            std::swap(m_Tweens[end++], tween);
        }
    m_Tweens.resize(end);
    m_Gaps = 0;
}

}  // namespace halcyon
