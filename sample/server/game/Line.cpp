/*
 * Sends frames to one client from a writer thread, fed by a queue of parcels under m_Mutex. Write
 * and CutWhenWritten append, KeepWriting takes the front parcel once it is due, and Deliver puts
 * it on the stream. The writer's wait has no timeout, so a delayed parcel leaves only when Tick,
 * or a later call, wakes it.
 */
#include "sample/server/game/Line.h"

#include <chrono>

#include "engine/core/Clock.h"

namespace halcyon::practice {

Line::~Line() {
    Cut();
    {
        const std::lock_guard lock(m_Mutex);
        // Set under the lock, so that the writer cannot miss it between its check and its sleep,
        // which would leave join waiting. Parcels still queued are dropped.
        m_IsEnding = true;
    }
    m_Changed.notify_one();
    m_Writer.join();
}

void Line::Write(std::string bytes, const Pace& pace) {
    const double due = Clock::RealTime() + pace.delay;
    const std::lock_guard lock(m_Mutex);
    // The cut frame is also marked as last, so the line breaks right after its first half.
    if (m_CutsNext) bytes.resize(bytes.size() / 2);
    if (pace.together && !m_Parcels.empty() && !m_CutsNext)
        m_Parcels.back().bytes += bytes;
    else
        m_Parcels.push_back({std::move(bytes), pace, due, m_CutsNext});
    m_Changed.notify_one();
}

bool Line::IsDue() const {
    // Only the front counts: a parcel with a short delay waits behind one with a longer delay,
    // which keeps the order.
    return !m_Parcels.empty() && m_Parcels.front().due <= Clock::RealTime();
}

void Line::Tick() {
    const std::lock_guard lock(m_Mutex);
    if (IsDue()) m_Changed.notify_one();
}

void Line::CutNextFrame() {
    const std::lock_guard lock(m_Mutex);
    m_CutsNext = true;
}

void Line::CutWhenWritten() {
    const std::lock_guard lock(m_Mutex);
    m_Parcels.push_back({.due = Clock::RealTime(), .isLast = true});
    m_Changed.notify_one();
}

void Line::KeepWriting() {
    std::unique_lock lock(m_Mutex);
    for (;;) {
        m_Changed.wait(lock, [this] { return m_IsEnding || IsDue(); });
        if (m_IsEnding) return;
        const Parcel parcel = std::move(m_Parcels.front());
        m_Parcels.pop_front();
        // Unlocked while writing, so a slow client does not hold up callers of Write. The parcel
        // has left the queue by then, so nothing can be appended to it.
        lock.unlock();
        Deliver(parcel);
        lock.lock();
    }
}

void Line::Deliver(const Parcel& parcel) {
    if (parcel.pace.byteByByte) {
        for (const char& byte : parcel.bytes) {
            if (!m_Stream.Write({&byte, 1})) return;
            // Or they arrive in one read after all.
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
    } else {
        m_Stream.Write(parcel.bytes);
    }
    if (parcel.isLast) Cut();
}

}  // namespace halcyon::practice
