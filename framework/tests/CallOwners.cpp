/*
 * Checks that timed calls and listeners end with their owner, whether it is released from outside,
 * from one of its own calls or by another listener, or simply dies. Part adds one letter per call
 * to a string, and Pass moves the clock and runs what is due, so the string shows what was heard
 * and in which order.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/object/LiveObjects.h"
#include "engine/scene/World.h"
#include "framework/events/CallOwner.h"

namespace halcyon {
namespace {

/// Notes what it is called for, and ends its calls at its own death mark.
class Part final : public Counted, CallOwner {
public:
    using ReleasedByOwner = void;

    Part(XEventDispatcher& events, std::string& notes, char end = 0)
        : m_Events(events), m_Notes(notes), m_End(end) {
        Register();
    }
    void Register() {
        // The same listener is added twice, yet the cases below expect a single h for each
        // dispatch.
        Listen(m_Events, 1, {this, &Part::Hear});
        Listen(m_Events, 1, {this, &Part::Hear});
        m_Late = CallLater(0.25f, {this, [this] { Note('L'); }});
        m_Tick = CallRepeating(0.1f, 0.1f, {this, [this] { Note('t'); }});
    }
    void Release() { EndCalls(); }
    void StopHearing() { StopListening(m_Events, 1); }
    bool IsBusy() const { return m_Late.IsPending() || m_Tick.IsPending(); }

    Ptr<Part> victim;

private:
    void Hear(const Value&) { Note('h'); }
    void Note(char what) {
        m_Notes += what;
        if (what != m_End) return;
        (victim ? victim.Get() : this)->Release();
    }

    XEventDispatcher& m_Events;
    std::string& m_Notes;
    const char m_End;
    TimedCall m_Late, m_Tick;
};

void Pass(int tenths) {
    for (int i = 0; i < tenths; ++i) {
        // A little over a tenth, because 0.1f is slightly more than 0.1 and a call could otherwise
        // be not quite due.
        Clock::Advance(0.1001);
        World::TimedCalls().Run(Clock::Time());
    }
}

}  // namespace

TEST(CallOwners, EndTheirCallsAtAnyMoment) {
    // With no end, h comes from the first dispatch, t near 0.1 and 0.2, then L, due at 0.25, ahead
    // of the t due at 0.3, one more t and the last h. An end at L also drops the t that is due in
    // the same pass.
    const struct {
        char end;
        const char* notes;
    } cases[] = {{0, "httLtth"}, {'h', "h"}, {'t', "ht"}, {'L', "httL"}};
    for (const auto& [end, expected] : cases) {
        const int listeners = CountListeners();
        const Ptr<XEventDispatcher> events = Make<XEventDispatcher>();
        std::string notes;
        const Ptr<Part> part = Make<Part>(*events, notes, end);
        events->DispatchEvent(1, {});
        Pass(4);
        events->DispatchEvent(1, {});
        EXPECT_EQ(notes, expected) << "ended at " << end;
        part->Release();
        // An owner that has ended stays ended: registering again starts nothing.
        part->Register();
        EXPECT_FALSE(part->IsBusy() || events->DispatchEvent(1, {}));
        EXPECT_EQ(CountListeners(), listeners);
    }
}

TEST(CallOwners, ListenersThatLeaveAreNotEvenHeardInTheRunningPass) {
    const Ptr<XEventDispatcher> events = Make<XEventDispatcher>();
    std::string notes;
    const Ptr<Part> first = Make<Part>(*events, notes, 'h');
    // It listens after first, so it is released before its turn in the same dispatch.
    first->victim = Make<Part>(*events, notes);
    events->DispatchEvent(1, {});
    EXPECT_EQ(notes, "h");
    first->StopHearing();
    EXPECT_FALSE(events->DispatchEvent(1, {}));
}

TEST(CallOwners, NobodyIsKeptByItsCalls) {
    const Ptr<XEventDispatcher> events = Make<XEventDispatcher>();
    std::string notes;
    // Nobody keeps the pointer, so the part dies with this statement although its calls are
    // registered.
    Make<Part>(*events, notes);
    EXPECT_FALSE(events->DispatchEvent(1, {}));
    Pass(4);
    EXPECT_EQ(notes, "");
}

}  // namespace halcyon
