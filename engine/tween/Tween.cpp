/*
 * Carries a tween from clock time to a value. Advance turns the time passed into a new position,
 * which counts the delay and all loops; GoTo clamps it, begins the tween once the delay is over
 * and detects the end; ApplyTurns makes it an eased progress for Apply. Notices may kill, restart
 * or complete the tween in the middle of this, so the state is set before they are called and
 * checked again after.
 */
#include "engine/tween/Tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Boundary.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/TweenRunner.h"

namespace halcyon {
namespace {

// Of a tween without end, which could otherwise turn for ever in one frame.
constexpr double kShortestTurn = 0.001;

// Takes a copy, so a notice that kills its tween does not destroy itself while it runs.
void Call(Callback<void()> notice) {
    Guarded("tween", notice);
}

}  // namespace

// ---- Options ----

Tween* Tween::SetEase(Ease ease) {
    m_Ease = ease;
    return this;
}
Tween* Tween::SetDelay(float seconds) {
    m_Delay = float(SoundSeconds(seconds));
    return this;
}
Tween* Tween::SetLoops(int count, LoopKind kind) {
    // Below 0 means without end, except within a sequence, where it becomes 1, as 0 does
    // everywhere.
    m_Loops = count < 0 && !m_Sequence ? -1 : std::max(count, 1);
    m_LoopKind = kind;
    return this;
}
Tween* Tween::SetAutoKill(bool kills) {
    m_AutoKill = kills;
    return this;
}
Tween* Tween::SetUnscaled(bool unscaled) {
    m_IsUnscaled = unscaled;
    // The two clocks differ; without a fresh reading the next step would be the gap between them.
    Resume();
    return this;
}
Tween* Tween::SetTarget(Ref<Object> target) {
    m_Target = target;
    // An id of 0 stands for no target, which Sequence::Place relies on.
    TweenRunner::Get().SetTargetId(*this, target ? target.Get()->GetInstanceId() : 0);
    return this;
}
Tween* Tween::OnStart(Callback<void()> notice) {
    m_OnStart = std::move(notice);
    return this;
}
Tween* Tween::OnComplete(Callback<void()> notice) {
    m_OnComplete = std::move(notice);
    return this;
}
Tween* Tween::OnRewind(Callback<void()> notice) {
    m_OnRewind = std::move(notice);
    return this;
}

// ---- Control ----

void Tween::Resume() {
    // The time spent paused is not made up for.
    m_SeenAt = m_IsUnscaled ? Clock::UnscaledTime() : Clock::Time();
}
void Tween::Play() {
    // A tween already running forward keeps its last reading, or the time since then would be
    // lost.
    if (m_IsPaused || m_IsBackward) Resume();
    m_IsPaused = m_IsBackward = false;
}
void Tween::PlayBackward() {
    Resume();
    m_IsPaused = m_HasEnded = false;
    m_IsBackward = true;
}
void Tween::Rewind() {
    // Before the tween has begun there is no start value to put back. m_HasBegun stays set, so
    // after a restart the first start value still holds and m_OnStart is not called again.
    if (m_HasBegun) ApplyTurns(0, false);
    // Position 0 lies before the delay, which is therefore waited for again.
    m_Position = 0;
    m_HasEnded = m_IsBackward = false;
    m_IsPaused = true;
}
void Tween::Restart() {
    Rewind();
    Play();
}
void Tween::Complete() {
    // Finishing may kill the tween and drop the last other reference to it.
    Ptr<Tween> keep(this);
    if (m_HasEnded || !std::isfinite(GetLength())) return;
    m_IsBackward = false;
    GoTo(GetLength(), true);
}
void Tween::Kill() {
    if (IsGone()) return;
    Ptr<Tween> keep(this);
    // Comes first, so that a Kill from within OnKilled returns at once.
    BecomeGone();
    m_HasEnded = true;
    OnKilled();
    // They may hold a script that keeps this tween.
    m_OnStart = m_OnComplete = m_OnRewind = {};
    TweenRunner::Get().Remove(*this);
}

float Tween::GetElapsed() const {
    // With a delay of 1, position 3.5 gives 2.5; during the delay it is 0.
    return float(std::max(m_Position - m_Delay, 0.0));
}

// ---- Running ----

double Tween::GetLength() const {
    // Three loops of 2 seconds after a delay of 0.5 make 6.5.
    return m_Loops < 0 ? std::numeric_limits<double>::infinity() : m_Delay + m_Duration * m_Loops;
}

void Tween::Advance(double now) {
    const double step = now - std::exchange(m_SeenAt, now);
    if (!m_IsBackward) {
        if (!m_HasEnded) GoTo(m_Position + step, true);
        return;
    }
    // Going backward stops at the end of the delay instead of running through it. Rewind then
    // writes the start value and leaves the tween paused.
    if (m_Position - step > m_Delay + kRounding) return GoTo(m_Position - step, false);
    Rewind();
    Call(m_OnRewind);
}

void Tween::GoTo(double position, bool forward) {
    if (HasLostTarget()) return Kill();
    const double length = GetLength();
    m_Position = std::clamp(position, 0.0, length);
    if (!m_HasBegun) {
        // During the delay nothing is written, so others can still change the property.
        if (m_Position < m_Delay - kRounding) return;
        m_HasBegun = true;
        Begin();
        Call(m_OnStart);
        if (m_HasEnded) return;  // the notice has killed or completed it
    }
    // Only a forward step can end the tween; one that turns back at the end has not ended again.
    const bool isAtEnd = forward && position >= length - kRounding;
    const double turn = m_Loops < 0 ? std::max(m_Duration, kShortestTurn) : m_Duration;
    // The end uses the loop count itself, free of rounding. Without a duration there is nothing to
    // divide by, and the turns stay 0 until the end.
    const double turns = isAtEnd ? m_Loops : turn > 0 ? std::max(m_Position - m_Delay, 0.0) / turn : 0;
    // Set first: who hears of the last step may complete it once more, or start it again.
    const bool hadEnded = std::exchange(m_HasEnded, isAtEnd);
    if (!ApplyTurns(turns, forward)) return Kill();
    // Only the first arrival finishes, and only if Apply has not restarted or killed the tween
    // meanwhile.
    if (isAtEnd && !hadEnded && m_HasEnded && !IsGone()) Finish();
}

void Tween::Finish() {
    // Copied first, because Kill empties m_OnComplete.
    Callback<void()> notice = m_OnComplete;
    if (m_AutoKill && m_Place >= 0) Kill();
    Call(notice);
}

bool Tween::ApplyTurns(double turns, bool forward) {
    double turn = std::floor(turns);
    // After 3 loops the turns are 3; holding the turn at 2 makes the time 1, the end of the last
    // loop rather than the start of another.
    if (m_Loops > 0) turn = std::min(turn, m_Loops - 1.0);
    double time = turns - turn;
    // Every second turn is mirrored: turns of 1.25 give the time 0.75.
    if (m_LoopKind == LoopKind::BackAndForth && std::fmod(turn, 2) == 1) time = 1 - time;
    // Incremental loops add the turns already done, so a linear tween at turns of 2.5 passes 2.5
    // to Apply.
    return Apply(Evaluate(m_Ease, time) + (m_LoopKind == LoopKind::Incremental ? turn : 0));
}

HALCYON_DESCRIBE(Tween) {
    type.Method("SetEase", &Tween::SetEase)
        .Method("SetDelay", &Tween::SetDelay)
        .Method("SetLoops", &Tween::SetLoops, LoopKind::Restart)
        .Method("SetAutoKill", &Tween::SetAutoKill)
        .Method("SetUnscaled", &Tween::SetUnscaled)
        .Method("OnStart", &Tween::OnStart)
        .Method("OnComplete", &Tween::OnComplete)
        .Method("OnRewind", &Tween::OnRewind)
        .Method("Play", &Tween::Play)
        .Method("PlayBackward", &Tween::PlayBackward)
        .Method("Pause", &Tween::Pause)
        .Method("Restart", &Tween::Restart)
        .Method("Rewind", &Tween::Rewind)
        .Method("Complete", &Tween::Complete)
        .Method("Kill", &Tween::Kill)
        .Method("IsComplete", &Tween::IsComplete)
        .Method("IsPlaying", &Tween::IsPlaying)
        .Property("elapsed", &Tween::GetElapsed)
        .Property("duration", &Tween::GetDuration);
}

}  // namespace halcyon
