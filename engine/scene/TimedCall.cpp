/*
 * Runs callbacks when their time comes. Calls live in reusable slots, and a binary heap of slot
 * numbers keeps the next due one in front; each slot knows its place in the heap, so cancelling
 * needs no search. A handle pairs a slot with its generation, which rises on release. Calls
 * scheduled during a pass are set aside and join the heap after it.
 */
#include "engine/scene/TimedCall.h"

#include <algorithm>

#include "engine/core/Boundary.h"
#include "engine/core/Seconds.h"
#include "engine/scene/World.h"

namespace halcyon {

constexpr double kShortestInterval = 1e-6;  // a shorter one would be lost when it is added to the time

void TimedCall::Cancel() {
    World::TimedCalls().Cancel(*this);
}
bool TimedCall::IsPending() const {
    return World::TimedCalls().IsPending(*this);
}

TimedCall TimerQueue::AddOnce(double due, Callback<void()> call) {
    return Add({.call = std::move(call), .due = due});
}
TimedCall TimerQueue::AddRepeating(double due, double interval, Callback<void()> call) {
    return Add({.call = std::move(call), .due = due, .interval = interval, .repeats = true});
}

TimedCall TimerQueue::Add(Slot added) {
    int slot;
    if (m_Free.empty()) {
        slot = int(m_Slots.size());
        m_Slots.emplace_back();
    } else {
        slot = m_Free.back();
        m_Free.pop_back();
    }
    // Taken over from the slot so that old handles stay invalid: after slot 3 is released at
    // generation 5, the handle {3, 5} no longer matches its 6.
    added.generation = m_Slots[slot].generation;
    added.order = ++m_LastOrder;
    m_Slots[slot] = std::move(added);
    Schedule(slot);
    return {slot, m_Slots[slot].generation};
}

void TimerQueue::Schedule(int slot) {
    if (m_Running) {
        m_Waiting.push_back({slot, m_Slots[slot].generation});
    } else {
        m_Heap.push_back(slot);
        Place(slot, int(m_Heap.size()) - 1);
        SiftUp(m_Slots[slot].place);
    }
}

bool TimerQueue::IsPending(TimedCall call) const {
    return call.slot >= 0 && call.slot < int(m_Slots.size()) &&
           m_Slots[call.slot].generation == call.generation;
}

void TimerQueue::Cancel(TimedCall call) {
    if (IsPending(call)) Release(call.slot);
}

void TimerQueue::Release(int slot) {
    // A call waiting for the next pass is not in the heap; the new generation makes Run skip its
    // entry in m_Waiting.
    if (m_Slots[slot].place >= 0) TakeFromHeap(m_Slots[slot].place);
    ++m_Slots[slot].generation;
    m_Free.push_back(slot);
    const Callback<void()> last = std::move(m_Slots[slot].call);  // what it holds may add calls as it goes
}

void TimerQueue::Run(double now) {
    m_Running = true;
    while (!m_Heap.empty() && m_Slots[m_Heap.front()].due <= now)
        CallNext(now);
    m_Running = false;
    // m_Running is already false, so Schedule fills the heap and not this list.
    for (std::size_t i = 0; i < m_Waiting.size(); ++i)
        if (IsPending(m_Waiting[i])) Schedule(m_Waiting[i].slot);
    m_Waiting.clear();
}

void TimerQueue::CallNext(double now) {
    int slot = m_Heap.front();
    Slot& next = m_Slots[slot];
    // Copied because the call may cancel itself or add others, which empties or moves the slot
    // while it runs.
    Callback<void()> call = next.call;
    if (!next.repeats || !call) {
        Release(slot);
    } else if (next.interval > 0) {
        const double interval = std::max(next.interval, kShortestInterval);
        // Counted from the due time, not from now, so the rhythm does not drift: due at 10 with
        // interval 2, run at 11, it is next due at 12. The second value drops intervals missed too
        // long ago.
        next.due = std::max(next.due + interval, now - (kMostCatchUps - 1) * interval);
        next.order = ++m_LastOrder;
        SiftDown(0);
    } else {
        // Left in the heap it would be due again at once and the pass would not end; Schedule puts
        // it off to the next one.
        TakeFromHeap(0);
        next.due = now;
        Schedule(slot);
    }
    Guarded("timed call", call);
}

bool TimerQueue::IsBefore(int a, int b) const {
    const Slot &x = m_Slots[a], &y = m_Slots[b];
    // The signed difference keeps the order when the counter wraps: 4294967295 still comes before
    // 1, as the difference is -2.
    return x.due != y.due ? x.due < y.due : int(x.order - y.order) < 0;
}

void TimerQueue::Place(int slot, int place) {
    m_Heap[place] = slot;
    m_Slots[slot].place = place;
}

void TimerQueue::SiftUp(int place) {
    int slot = m_Heap[place];
    for (int parent; place > 0 && IsBefore(slot, m_Heap[parent = (place - 1) / 2]); place = parent)
        Place(m_Heap[parent], place);
    Place(slot, place);
}

void TimerQueue::SiftDown(int place) {
    int slot = m_Heap[place], count = int(m_Heap.size());
    for (int child; (child = 2 * place + 1) < count; place = child) {
        // The earlier of the two children moves up, or it would end above one that is due sooner.
        if (child + 1 < count && IsBefore(m_Heap[child + 1], m_Heap[child])) ++child;
        if (!IsBefore(m_Heap[child], slot)) break;
        Place(m_Heap[child], place);
    }
    Place(slot, place);
}

void TimerQueue::TakeFromHeap(int place) {
    m_Slots[m_Heap[place]].place = -1;
    int last = m_Heap.back();
    m_Heap.pop_back();
    if (place == int(m_Heap.size())) return;
    Place(last, place);
    // The filler may come from another branch and belong higher or lower; at most one of the two
    // calls moves it.
    SiftUp(place);
    SiftDown(m_Slots[last].place);
}

}  // namespace halcyon
