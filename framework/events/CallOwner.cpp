/*
 * Keeps a record of the timed calls and listeners that an owner has started, so that all can be
 * ended together. The record is made at the first request and given up when everything stops;
 * after EndCalls no new one is made. Each listener is wrapped in an object that the dispatcher
 * calls in its place, which lets the owner cut the link even during a dispatch.
 */
#include "framework/events/CallOwner.h"

#include "engine/core/Clock.h"
#include "engine/core/Seconds.h"
#include "engine/scene/World.h"
#include "framework/events/GlobalEventListener.h"

namespace halcyon {

/// Stands between the events and the listener, because a dispatch that is under way still calls those who
/// have left.
class CallOwner::Listening final : public Counted {
public:
    Listening(XEventDispatcher& events, int id, Listener listener)
        : m_Events(&events), m_Id(id), m_Listener(std::move(listener)) {}

    void Start() { m_Events->AddListener(m_Id, {this, &Listening::Hear}); }
    void End() {
        // Emptied first, so a dispatch still under way that reaches Hear finds nothing of the
        // owner's to call. Removal still works, since the dispatcher knows this object and Hear,
        // not m_Listener.
        m_Listener = nullptr;
        m_Events->RemoveListener(m_Id, {this, &Listening::Hear});
    }
    bool IsTo(const XEventDispatcher& events, int id) const {
        return m_Events.Get() == &events && m_Id == id;
    }
    bool Is(const Listener& listener) const { return m_Listener == listener; }

private:
    void Hear(const Value& argument) { m_Listener(argument); }

    const Ptr<XEventDispatcher> m_Events;
    const int m_Id;
    Listener m_Listener;
};

struct CallOwner::Calls {
    std::vector<TimedCall> timed;  // some may be over
    std::vector<Ptr<Listening>> listenings;
};

// Constructor and destructor are defined here because the unique_ptr needs the complete Calls to
// delete it.
CallOwner::CallOwner() = default;
CallOwner::~CallOwner() {
    EndCalls();
}

CallOwner::Calls* CallOwner::Take() {
    if (!m_Calls && !m_HasEnded) m_Calls = std::make_unique<Calls>();
    return m_Calls.get();
}

// Needs a successful Take beforehand, as it uses m_Calls unchecked.
TimedCall CallOwner::Remember(TimedCall call) {
    std::vector<TimedCall>& timed = m_Calls->timed;
    // Finished calls are swept out only when the vector is full, so most additions cost no scan.
    // With 4 of 4 places taken and 3 calls over, one stays and the new call fits without growth.
    if (timed.size() == timed.capacity())
        std::erase_if(timed, [](const TimedCall& old) { return !old.IsPending(); });
    return timed.emplace_back(call);
}

TimedCall CallOwner::CallLater(float seconds, Callback<void()> call) {
    // After EndCalls the callback is dropped and the caller gets an empty TimedCall.
    if (!Take()) return {};
    const double due = Clock::Time() + SoundSeconds(seconds);
    return Remember(World::TimedCalls().AddOnce(due, std::move(call)));
}
TimedCall CallOwner::CallRepeating(float firstDelay, float interval, Callback<void()> call) {
    if (!Take()) return {};
    const double due = Clock::Time() + SoundSeconds(firstDelay);
    return Remember(World::TimedCalls().AddRepeating(due, SoundSeconds(interval), std::move(call)));
}

void CallOwner::Listen(XEventDispatcher& events, int id, Listener listener) {
    Calls* calls = Take();
    if (!calls) return;
    // A known listener is started again instead of being recorded twice. The dispatcher ignores it
    // if it is still there, and takes it back if ClearEvent had removed it.
    for (const Ptr<Listening>& known : calls->listenings)
        // They may have been cleared.
        if (known->IsTo(events, id) && known->Is(listener)) return known->Start();
    calls->listenings.push_back(Make<Listening>(events, id, std::move(listener)));
    calls->listenings.back()->Start();
}
void CallOwner::Listen(int id, Listener listener) {
    Listen(GlobalEventListener::Events(), id, std::move(listener));
}

void CallOwner::StopListening(XEventDispatcher& events, int id) {
    if (!m_Calls) return;
    std::vector<Ptr<Listening>> ended;  // what a listener holds may come back here while it goes
    std::erase_if(m_Calls->listenings, [&](const Ptr<Listening>& listening) {
        if (!listening->IsTo(events, id)) return false;
        ended.push_back(listening);
        return true;
    });
    // Runs once the list is consistent again: a nested StopListening inside erase_if would change
    // the vector while it is being compacted.
    for (const Ptr<Listening>& listening : ended)
        listening->End();
}
void CallOwner::StopListening(int id) {
    StopListening(GlobalEventListener::Events(), id);
}

void CallOwner::EndCalls() {
    // Set before stopping, so that a callback's destruction cannot lead to a fresh record through
    // Take.
    m_HasEnded = true;
    StopCalls();
}
void CallOwner::StopCalls() {
    // Moving the record out leaves m_Calls null, so nested calls cannot alter the lists being
    // walked. Without EndCalls, the owner may start new calls afterwards.
    const std::unique_ptr<Calls> calls = std::move(m_Calls);
    if (!calls) return;
    for (TimedCall call : calls->timed)
        call.Cancel();
    for (const Ptr<Listening>& listening : calls->listenings)
        listening->End();
}

}  // namespace halcyon
