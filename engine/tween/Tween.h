#pragma once

#include "engine/core/Seconds.h"
#include "engine/object/Callback.h"
#include "engine/object/Type.h"
#include "engine/tween/Ease.h"

namespace halcyon {

/// Incremental: each turn goes on from where the last one ended; not for sequences.
HALCYON_ENUM(LoopKind, Restart, BackAndForth, Incremental)

/// Something that changes over time; Tweens.h has the functions that start one. It runs from the next pass
/// on, without allocating, until it ends or is killed. Then it lets go of its callbacks, and its handles read
/// as nothing: calls do nothing, and it counts as complete.
///
///     Tweens::Move(transform, target, 0.5f)->SetEase(Ease::CubicOut)->OnComplete({this, &XPanel::OnMoved});
///
/// By itself a tween is a pause. What a derived one changes stands in `Apply`.
class Tween : public Counted {
    HALCYON_CLASS(Tween, Counted)
public:
    struct HarmlessWhenMissing {};  // see Ptr
    explicit Tween(float duration = 0) : m_Duration(SoundSeconds(duration)) {}

    // Options, to be set before it starts.
    Tween* SetEase(Ease ease);
    Tween* SetDelay(float seconds);                                 ///< before the first turn
    Tween* SetLoops(int count, LoopKind kind = LoopKind::Restart);  ///< -1: for ever
    Tween* SetAutoKill(bool kills);  ///< off: it can be played again after its end
    Tween* SetUnscaled(bool unscaled);
    /// What it is found by, and what it ends with. At first that is whatever it moves.
    Tween* SetTarget(Ref<Object> target);
    Tween* OnStart(Callback<void()> notice);     ///< when the delay is over
    Tween* OnComplete(Callback<void()> notice);  ///< replaces the one before, as the others do
    Tween* OnRewind(Callback<void()> notice);    ///< when it has played back to its start

    // Control
    void Play();  ///< forward
    void PlayBackward();
    void Pause() { m_IsPaused = true; }
    void Restart();   ///< with its delay
    void Rewind();    ///< to the start, and stands there
    void Complete();  ///< jumps to the end. One without end goes on.
    void Kill();      ///< without completion

    bool IsComplete() const { return m_HasEnded; }
    bool IsPlaying() const { return !m_IsPaused && !m_HasEnded; }  ///< also during the delay
    float GetElapsed() const;                                      ///< above 0 only when the delay is over
    float GetDuration() const { return float(m_Duration); }        ///< of one turn
    const Ref<Object>& GetTarget() const { return m_Target; }

protected:
    /// Right before it first changes something: what it starts from is known now.
    virtual void Begin() {}
    /// 0 at the start, 1 at the end of the first turn. Answers false when what it moves is gone.
    virtual bool Apply(double progress) { return true; }
    /// The same, told in turns; for tweens that hold others.
    virtual bool ApplyTurns(double turns, bool forward);
    virtual void OnKilled() {}
    void BecomeNothing() override { m_HasEnded = true; }

    double m_Duration;

private:
    friend class Sequence;
    friend class TweenRunner;

    static constexpr double kRounding = 1e-6;  // seconds: sums of frame steps reach their end as written

    double GetLength() const;  ///< delay and all turns
    bool HasLostTarget() const { return m_TargetId != 0 && !m_Target; }
    void Advance(double now);  ///< the runner's step
    void GoTo(double position, bool forward);
    void Finish();
    void Resume();

    Ref<Object> m_Target;
    int m_TargetId = 0;     // its instance id, which outlives it
    Ref<Tween> m_Sequence;  // that it belongs to
    Callback<void()> m_OnStart, m_OnComplete, m_OnRewind;
    double m_Position = 0;  // from the start of the delay
    double m_SeenAt = 0;    // on its clock
    float m_Delay = 0;
    int m_Loops = 1;
    int m_Place = -1;  // in the runner's list; -1 within a sequence
    Ease m_Ease = Ease::Default;
    LoopKind m_LoopKind = LoopKind::Restart;
    bool m_AutoKill = true, m_IsUnscaled = false;
    bool m_IsPaused = false, m_IsBackward = false;
    bool m_HasBegun = false, m_HasEnded = false;
};

}  // namespace halcyon
