#pragma once

#include <vector>

#include "engine/object/Callback.h"

namespace halcyon {

/// A scheduled call, to cancel it with. Cancelling one that has run or was cancelled does nothing.
struct TimedCall {
    int slot = -1;
    unsigned generation = 0;

    void Cancel();
    bool IsPending() const;
};

/// The calls that are due at a time, in the order of their times. Nothing is allocated while there are as
/// many calls as there once were.
class TimerQueue {
public:
    TimedCall AddOnce(double due, Callback<void()> call);
    TimedCall AddRepeating(double due, double interval, Callback<void()> call);
    void Cancel(TimedCall call);
    bool IsPending(TimedCall call) const;
    int CountPending() const { return int(m_Slots.size() - m_Free.size()); }

    /// Runs what is due at `now`. A repeating call runs once per elapsed interval, up to kMostCatchUps; with
    /// an interval of 0 or less it runs once per pass. Exceptions are logged. What is added meanwhile waits
    /// for the next pass.
    void Run(double now);

private:
    struct Slot {
        Callback<void()> call;
        double due = 0, interval = 0;
        bool repeats = false;
        unsigned order = 0;  // among equal times, the first added runs first
        unsigned generation = 0;
        int place = -1;  // in the heap; -1 while it runs or waits for the next pass
    };

    TimedCall Add(Slot slot);
    void Schedule(int slot);
    void Release(int slot);
    void CallNext(double now);

    bool IsBefore(int a, int b) const;
    void Place(int slot, int place);
    void SiftUp(int place);
    void SiftDown(int place);
    void TakeFromHeap(int place);

    std::vector<Slot> m_Slots;
    std::vector<int> m_Free;
    std::vector<int> m_Heap;           // slots, the next one first
    std::vector<TimedCall> m_Waiting;  // for the next pass
    unsigned m_LastOrder = 0;
    bool m_Running = false;
};

}  // namespace halcyon
