#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/TrackEntry.h"

namespace halcyon {

/// The animations that play on one skeleton. Tracks apply in rising order, and a higher one overrides only
/// what it keys. Notices wait for `RaiseNotices`, so no handler runs inside any other call.
class SkeletonTracks : public Counted {
    HALCYON_CLASS(SkeletonTracks, Counted)
public:
    static constexpr int kMostTracks = 16;

    explicit SkeletonTracks(Ptr<Skeleton> skeleton = Make<Skeleton>()) : m_Skeleton(std::move(skeleton)) {}

    /// An Error for an unknown name, no clip or no such track; what played plays on.
    Ptr<TrackEntry> SetAnimation(int track, std::string_view name, bool loop);
    Ptr<TrackEntry> SetAnimation(int track, const Ptr<SkeletonClip>& clip, bool loop);
    /// On the first track. `completed` runs at the end of every loop.
    void Play(std::string_view name, bool loop, Callback<void()> completed);
    /// Fades the track out.
    Ptr<TrackEntry> SetEmptyAnimation(int track, float mixDuration);
    void ClearTrack(int track);
    void ClearTracks();
    Ptr<TrackEntry> GetCurrent(int track) const;

    /// The events of all tracks, with their names.
    CallbackChain<Ptr<TrackEntry>, const std::string&> eventRaised;

    void Advance(float seconds);
    /// Poses the skeleton as the tracks stand.
    void Apply();
    /// A handler may play, clear or destroy; what it throws is logged.
    void RaiseNotices();

private:
    using Track = std::vector<Ptr<TrackEntry>>;  // those that fade out, then the current one

    Ptr<TrackEntry> Start(int track);
    static void DropFaded(Track& track);
    void Apply(const Track& track, Pose& pose);

    Ptr<Skeleton> m_Skeleton;
    std::vector<Track> m_Tracks;
    std::vector<TrackEntry::Notice> m_Notices;
    bool m_IsAtRest = true;  // the last pose had no track in it
};

}  // namespace halcyon
