/*
 * Keeps the clock of one playing and turns each step of it into notices of events and completions.
 * The time counts on over all loops, and the place in the animation is worked out from it.
 * `m_HasMoved` decides whether something due at the exact current time is still to be told.
 */
#include "engine/skeleton/TrackEntry.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

/// A step that is longer than this tells of these alone.
constexpr int kMostLoopsInStep = 1000;

void TrackEntry::SetTrackTime(float seconds) {
    m_Time = std::isfinite(seconds) ? std::max(seconds, 0.0f) : 0;
    m_HasMoved = false;
}

float TrackEntry::GetAnimationTime() const {
    const double length = GetDuration();
    const double played = loop && length > 0 ? std::fmod(m_Time, length) : std::min(m_Time, length);
    return float(m_IsReversed ? length - played : played);
}

void TrackEntry::SetReversed(bool reversed) {
    // Before the first step the time is left alone, so a reversed entry starts at the animation's
    // end.
    if (std::exchange(m_IsReversed, reversed) == reversed || !m_HasMoved) return;
    const double length = GetDuration();
    if (length == 0) return;
    const double played = loop ? std::fmod(m_Time, length) : std::min(m_Time, length);
    // Mirrors the time within its loop. With length 1 and time 2.3 it becomes 2.7, which read
    // backwards is again 0.3.
    m_Time = (loop ? m_Time - played : 0) + length - played;
}

void TrackEntry::Advance(float seconds, std::vector<Notice>* notices) {
    // The mix runs on unscaled seconds, so it goes on even when `timeScale` is 0.
    m_MixTime += seconds;
    const double from = m_Time, to = std::max(from + double(seconds) * timeScale, 0.0);
    if (!std::isfinite(to) || to == from) return;
    // Must come before `m_HasMoved` is set, which `Notify` reads. Steps backwards tell nothing.
    if (notices && m_Clip && to > from) Notify(from, to, *notices);
    m_Time = to;
    m_HasMoved = true;
}

void TrackEntry::Notify(double from, double to, std::vector<Notice>& notices) {
    const double length = GetDuration();
    const bool repeats = loop && length > 0;
    if (!repeats && !m_HasMoved) from = std::min(from, length);  // started behind its end, it completes
    // The first step includes its start, later ones leave it out, since the step before has told
    // of it.
    const auto isPassed = [&](double time) {
        return time <= to && (m_HasMoved ? time > from : time >= from);
    };

    const auto& events = m_Clip->GetEvents().keys;
    const double first = repeats ? std::floor(from / length) : 0,
                 last = repeats ? std::floor(to / length) : 0;
    // With length 1, a step from 0.9 to 1.1 visits passes 0 and 1: the completion at 1 comes
    // first, then an event keyed at 0.
    for (int pass = 0; pass <= std::min<double>(last - first, kMostLoopsInStep); ++pass) {
        const double start = (first + pass) * length;
        for (std::size_t i = 0; i < events.size(); ++i) {
            // Backwards, the last event comes first: one keyed at 0.2 of 1 second is passed at
            // 0.8.
            const auto& event = events[m_IsReversed ? events.size() - 1 - i : i];
            if (isPassed(start + (m_IsReversed ? length - event.time : event.time)))
                notices.push_back({this, &event.value});
        }
        if (isPassed(start + length)) notices.push_back({this, nullptr});
    }
}

HALCYON_DESCRIBE(TrackEntry) {
    type.Property("trackIndex", &TrackEntry::GetTrackIndex)
        .Property("animation", &TrackEntry::GetAnimation)
        .Property("duration", &TrackEntry::GetDuration)
        .Property("trackTime", &TrackEntry::GetTrackTime, &TrackEntry::SetTrackTime)
        .Property("reverse", &TrackEntry::IsReversed, &TrackEntry::SetReversed)
        .Property("loop", &TrackEntry::loop)
        .Property("timeScale", &TrackEntry::timeScale)
        .Property("mixDuration", &TrackEntry::mixDuration)
        .Property("attachmentThreshold", &TrackEntry::attachmentThreshold)
        .Property("completed", &TrackEntry::completed);
}

}  // namespace halcyon
