/*
 * Plays child tweens along one time line. Place keeps them sorted by start and takes them away
 * from the runner, so from then on only the sequence moves them. ApplyTurns splits the position
 * into a turn and a time inside it, and Move hands that time to the children through GoTo. m_Turn
 * and m_Inside remember the last step, so the next one plays whatever lies between.
 */
#include "engine/tween/Sequence.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/TweenRunner.h"
#include "engine/tween/Tweens.h"

namespace halcyon {

// Remembers the start for Join. Appending 2 and 1 seconds to an empty sequence, then joining 3,
// gives the starts 0, 2 and 2 and a length of 5.
Sequence* Sequence::Append(Ptr<Tween> tween) {
    m_LastStart = m_Duration;
    Place(m_Duration, std::move(tween));
    return this;
}
Sequence* Sequence::Join(Ptr<Tween> tween) {
    Place(m_LastStart, std::move(tween));
    return this;
}
Sequence* Sequence::Insert(float seconds, Ptr<Tween> tween) {
    Place(SoundSeconds(seconds), std::move(tween));
    return this;
}
// The call becomes a tween of its own on the time line, so a following Join starts together with
// it.
Sequence* Sequence::AppendCallback(Callback<void()> call) {
    return Append(Make<Tween>()->OnComplete(std::move(call)));
}
Sequence* Sequence::AppendPause(float seconds) {
    return Append(Make<Tween>(seconds));
}

void Sequence::Place(double start, Ptr<Tween> tween) {
    if (!tween) return;
    // Walks outward from this sequence; a ring would make the calls recurse without end.
    for (const Tween* outer = this; outer; outer = outer->m_Sequence.Get())
        if (outer == tween.Get()) throw Error("A sequence cannot lie inside itself");
    if (tween->m_Sequence) throw Error("The tween belongs to a sequence already");
    tween->m_Sequence = this;
    TweenRunner::Get().Remove(*tween);
    // Must come before GetLength, which is infinite for a tween without end.
    if (tween->m_Loops < 0) tween->m_Loops = 1;
    const double end = start + tween->GetLength();
    m_Duration = std::max(m_Duration, end);
    const bool hasTarget = tween->m_TargetId != 0;
    // Behind those with an equal start, so they play in the order they were added.
    m_Items.insert(std::ranges::upper_bound(m_Items, start, {}, &Item::start),
                   {start, end, std::move(tween), hasTarget});
}

void Sequence::OnKilled() {
    for (std::size_t i = 0; i < m_Items.size(); ++i)
        if (Ptr<Tween> tween = m_Items[i].tween) tween->Kill();
}

bool Sequence::ApplyTurns(double turns, bool forward) {
    if (HasLostAll()) return false;
    if (turns <= 0 && !forward) {
        m_Turn = 0;
        return RewindAll(), true;
    }
    double turn = std::floor(turns);
    // At the very end of 2 loops turns is 2. The turn stays 1 and the time inside it becomes the
    // full length, not the start of a third turn.
    if (m_Loops > 0) turn = std::min(turn, m_Loops - 1.0);
    const bool swings = m_LoopKind == LoopKind::BackAndForth;
    auto runsBack = [&] { return swings && std::fmod(m_Turn, 2) == 1; };
    // All that lies between happens, turn by turn. Too many are left out in pairs, which keeps the direction.
    if (const double excess = std::abs(turn - m_Turn) - kMostCatchUps; excess > 0)
        m_Turn += std::copysign(2 * std::floor(excess / 2), turn - m_Turn);
    // Plays each passed turn to its end. Unless it swings, the children are then rewound for the
    // next one; a swinging turn begins where the last one stopped.
    for (; m_Turn < turn && !IsGone(); ++m_Turn) {
        Move(runsBack() ? 0 : m_Duration);
        if (!swings && !IsGone()) RewindAll();
    }
    // Leaves each turn through its beginning, then enters the one before at its end.
    for (; m_Turn > turn && !IsGone(); --m_Turn) {
        Move(runsBack() ? m_Duration : 0);
        if (!swings && !IsGone()) Move(m_Duration);
    }
    const double inside = (turns - turn) * m_Duration;
    // With a length of 4, turns of 1.25 means 1 second in, which a swinging sequence shows as 3.
    if (!IsGone()) Move(runsBack() ? m_Duration - inside : inside);
    return true;
}

void Sequence::Move(double to) {
    const bool forward = to >= std::exchange(m_Inside, to);
    // Calls on the time line may kill the sequence or add to it.
    for (std::size_t i = 0; forward && i < m_Items.size() && m_Items[i].start <= to + kRounding && !IsGone();
         ++i) {
        // Copied, with a Ptr to hold the child, because its calls may add items and so move the
        // vector's storage.
        const double start = m_Items[i].start, end = m_Items[i].end;
        Ptr<Tween> tween = m_Items[i].tween;
        if (tween && !tween->m_HasEnded)
            tween->GoTo(to >= end - kRounding ? tween->GetLength() : to - start, true);
    }
    // From the last to the first, so that where two children move the same property the earlier
    // one writes last.
    for (std::size_t i = m_Items.size(); !forward && i-- > 0 && !IsGone();) {
        const double start = m_Items[i].start, end = m_Items[i].end;
        Ptr<Tween> tween = m_Items[i].tween;
        if (!tween || !tween->m_HasBegun || end <= to) continue;
        // A child already back at its start is not set again. A call of no length also has
        // position 0 but has ended; GoTo clears that, so it can fire once more.
        const bool standsAtStart = tween->m_Position <= 0 && !tween->m_HasEnded;
        if (!standsAtStart || to > start) tween->GoTo(std::max(to - start, 0.0), false);
    }
}

// Also clears each child's m_HasEnded, without which Move would skip it in the next turn.
void Sequence::RewindAll() {
    m_Inside = 0;
    for (std::size_t i = m_Items.size(); i-- > 0;)
        if (Ptr<Tween> tween = m_Items[i].tween) tween->Rewind();
}

// One living target keeps the sequence going. Pauses and calls have none and do not count, so a
// sequence made only of those is never lost.
bool Sequence::HasLostAll() const {
    bool hadTargets = false;
    for (const Item& item : m_Items) {
        if (item.hasTarget && item.tween && item.tween->GetTarget()) return false;
        hadTargets |= item.hasTarget;
    }
    return hadTargets;
}

HALCYON_DESCRIBE(Sequence) {
    type.Factory(&Tweens::NewSequence)
        .Method("Append", &Sequence::Append)
        .Method("Join", &Sequence::Join)
        .Method("Insert", &Sequence::Insert)
        .Method("AppendCallback", &Sequence::AppendCallback)
        .Method("AppendPause", &Sequence::AppendPause);
}

}  // namespace halcyon
