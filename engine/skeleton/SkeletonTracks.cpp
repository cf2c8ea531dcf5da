/*
 * Plays animations on numbered tracks and blends them into the pose of a skeleton. A track is a
 * list of entries from oldest to newest, where a newer one fades in over the older. Advance moves
 * time on, collects notices and drops what is hidden; Apply then writes the pose, with higher
 * tracks laid over lower ones. RaiseNotices runs the handlers apart from both, so that they can
 * change tracks without disturbing a loop over them.
 */
#include "engine/skeleton/SkeletonTracks.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

// ---- Playing ----

Ptr<TrackEntry> SkeletonTracks::SetAnimation(int track, std::string_view name, bool loop) {
    const Ptr<SkeletonClip> clip = m_Skeleton->GetAsset()->FindAnimation(name);
    if (!clip) throw Error("there is no animation " + std::string(name));
    return SetAnimation(track, clip, loop);
}

Ptr<TrackEntry> SkeletonTracks::SetAnimation(int track, const Ptr<SkeletonClip>& clip, bool loop) {
    if (!clip) throw Error("there is no animation to play");
    // Starts only after the check, so a missing clip leaves the track as it was.
    Ptr<TrackEntry> entry = Start(track);
    entry->m_Clip = clip;
    entry->m_Binding = &m_Skeleton->GetAsset()->Bind(clip);
    entry->loop = loop;
    return entry;
}

void SkeletonTracks::Play(std::string_view name, bool loop, Callback<void()> completed) {
    const Ptr<TrackEntry> entry = SetAnimation(0, name, loop);
    if (completed) entry->completed.Add([completed](const Ptr<TrackEntry>&) { completed(); });
}

Ptr<TrackEntry> SkeletonTracks::SetEmptyAnimation(int track, float mixDuration) {
    // An entry without a binding keys nothing, so the track fades to the pose below it; DropFaded
    // then empties the track.
    Ptr<TrackEntry> entry = Start(track);
    entry->mixDuration = mixDuration;
    return entry;
}

Ptr<TrackEntry> SkeletonTracks::Start(int index) {
    if (index < 0 || index >= kMostTracks) throw Error("there is no track " + Text::From(index));
    m_Tracks.resize(std::max(m_Tracks.size(), std::size_t(index) + 1));
    Track& track = m_Tracks[std::size_t(index)];
    DropFaded(track);
    if (track.size() > 1 && track.back()->GetMix() == 0) track.pop_back();  // it never showed
    track.push_back(Make<TrackEntry>());
    track.back()->m_Track = index;
    return track.back();
}

void SkeletonTracks::ClearTrack(int track) {
    if (std::size_t(track) < m_Tracks.size()) m_Tracks[std::size_t(track)].clear();
}

void SkeletonTracks::ClearTracks() {
    m_Tracks.clear();
}

Ptr<TrackEntry> SkeletonTracks::GetCurrent(int track) const {
    if (std::size_t(track) >= m_Tracks.size() || m_Tracks[std::size_t(track)].empty()) return nullptr;
    return m_Tracks[std::size_t(track)].back();
}

// ---- Steps ----

/// An entry that has taken over completely hides all before it.
void SkeletonTracks::DropFaded(Track& track) {
    const auto hasTakenOver = [](const Ptr<TrackEntry>& entry) { return entry->GetMix() >= 1; };
    // Looks from the back for the newest full entry; base() - 1 is that same entry seen forwards.
    // Mixes 1, 0.4, 1, 0.2 leave 1, 0.2.
    const auto newest = std::find_if(track.rbegin(), track.rend(), hasTakenOver);
    if (newest != track.rend()) track.erase(track.begin(), newest.base() - 1);
    if (track.size() == 1 && !track.front()->m_Binding) track.clear();
}

void SkeletonTracks::Advance(float seconds) {
    if (!(seconds >= 0 && std::isfinite(seconds))) return;
    for (Track& track : m_Tracks) {
        for (const Ptr<TrackEntry>& entry : track)
            entry->Advance(seconds, entry == track.back() ? &m_Notices : nullptr);
        DropFaded(track);
    }
}

void SkeletonTracks::Apply() {
    // After the tracks have emptied, one more pass still runs, now without keys; from then on
    // nothing is done until a track fills.
    const bool wasAtRest = std::exchange(m_IsAtRest, std::ranges::all_of(m_Tracks, &Track::empty));
    if (wasAtRest && m_IsAtRest) return;
    Pose& pose = m_Skeleton->BeginPose();
    for (const Track& track : m_Tracks)
        Apply(track, pose);
    m_Skeleton->EndPose();
}

/// Each entry is laid over what the lower tracks left, and those poses are blended: so what only one of two
/// entries keys fades from or to the pose below.
void SkeletonTracks::Apply(const Track& track, Pose& pose) {
    // Shared by all instances, so this must not run on two threads at once.
    static Pose below, incoming;  // kept for their memory
    if (track.size() > 1) below = pose;
    for (std::size_t i = 0; i < track.size(); ++i) {
        const TrackEntry& entry = *track[i];
        const float time = entry.GetAnimationTime();
        if (i > 0) incoming = below;
        if (entry.m_Binding) m_Skeleton->ApplyKeys(*entry.m_Binding, time, i > 0 ? incoming : pose);
        // If the older entry keys 10, the newer 20 and its mix is 0.25, a linear blend gives 12.5.
        // Were the newer to key nothing over a 0 below, it would be 7.5.
        if (i > 0) pose.BlendToward(incoming, entry.GetMix());

        // Attachments switch instead of blending. With a threshold of 0.5, an entry shows its own
        // until the next one's mix reaches 0.5.
        const bool showsAttachments =
            i + 1 == track.size() || track[i + 1]->GetMix() < entry.attachmentThreshold;
        if (entry.m_Binding && showsAttachments) m_Skeleton->ApplyAttachments(*entry.m_Binding, time);
    }
}

void SkeletonTracks::RaiseNotices() {
    if (m_Notices.empty()) return;
    // A handler may let go of the last other reference.
    const Ptr<SkeletonTracks> alive = this;
    const std::size_t count = m_Notices.size();  // what handlers bring about waits for the next time
    for (std::size_t i = 0; i < count; ++i) {
        // Taken out of the list, as a handler may add to it and so move its memory.
        const TrackEntry::Notice notice = std::move(m_Notices[i]);
        // Once a handler has replaced or cleared the entry, its remaining notices are dropped.
        if (notice.entry != GetCurrent(notice.entry->m_Track)) continue;
        try {
            if (notice.event)
                eventRaised(notice.entry, *notice.event);
            else
                notice.entry->completed(notice.entry);
        } catch (...) {
            Log::CurrentException(m_Skeleton->GetAsset()->ToString());
        }
    }
    m_Notices.erase(m_Notices.begin(), m_Notices.begin() + std::ptrdiff_t(count));
}

HALCYON_DESCRIBE(SkeletonTracks) {
    // Overload picks by parameters, as the bare name would be ambiguous.
    type.Method("SetAnimation", Overload<int, std::string_view, bool>(&SkeletonTracks::SetAnimation))
        .Method("SetAnimation", Overload<int, const Ptr<SkeletonClip>&, bool>(&SkeletonTracks::SetAnimation))
        .Method("SetEmptyAnimation", &SkeletonTracks::SetEmptyAnimation)
        .Method("ClearTrack", &SkeletonTracks::ClearTrack)
        .Method("ClearTracks", &SkeletonTracks::ClearTracks)
        .Method("GetCurrent", &SkeletonTracks::GetCurrent)
        .Property("eventRaised", &SkeletonTracks::eventRaised);
}

}  // namespace halcyon
