#include "engine/tween/TweenRunner.h"

#include "engine/app/FrameLoop.h"
#include "engine/core/Clock.h"

namespace halcyon {
namespace {
[[maybe_unused]] const bool g_IsInFrameLoop =
    (FrameLoop::Add(FramePhase::TimedCalls, [] { TweenRunner::Get().Run(); }), true);
}

TweenRunner& TweenRunner::Get() {
    static TweenRunner& runner = *new TweenRunner;
    return runner;
}

void TweenRunner::Add(Tween& tween) {
    if (tween.m_Place >= 0) return;
    tween.m_Place = int(m_Tweens.size());
    m_Tweens.push_back(&tween);
    tween.Resume();
}

void TweenRunner::Remove(Tween& tween) {
    if (tween.m_Place < 0) return;
    int place = std::exchange(tween.m_Place, -1);
    ++m_Gaps;
    m_Tweens[place] = nullptr;  // may free it
}

void TweenRunner::Run() {
    if (m_Gaps > 0) Compact();
    const double scaled = Clock::Time(), unscaled = Clock::UnscaledTime();
    for (std::size_t i = 0, count = m_Tweens.size(); i < count; ++i) {
        Ptr<Tween> tween = m_Tweens[i];  // its notices may kill it
        if (tween && !tween->m_IsPaused) tween->Advance(tween->m_IsUnscaled ? unscaled : scaled);
    }
}

void TweenRunner::Compact() {
    std::size_t end = 0;
    for (Ptr<Tween>& tween : m_Tweens)
        if (tween) {
            tween->m_Place = int(end);
            std::swap(m_Tweens[end++], tween);
        }
    m_Tweens.resize(end);
    m_Gaps = 0;
}

}  // namespace halcyon
