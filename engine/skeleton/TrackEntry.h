#pragma once

#include <string>
#include <vector>

#include "engine/object/CallbackChain.h"
#include "engine/skeleton/SkeletonAsset.h"

namespace halcyon {

/// One playing of an animation on a track. Without loop its last frame stays. Once another has taken its
/// place, or its track is cleared, nothing more is heard of it.
class TrackEntry : public Counted {
    HALCYON_CLASS(TrackEntry, Counted)
public:
    int GetTrackIndex() const { return m_Track; }
    const Ptr<SkeletonClip>& GetAnimation() const { return m_Clip; }  ///< nothing: the empty animation
    float GetDuration() const { return m_Clip ? m_Clip->GetLength() : 0; }

    /// Seconds played, over all loops. Setting it skips the events in between.
    float GetTrackTime() const { return float(m_Time); }
    void SetTrackTime(float seconds);
    float GetAnimationTime() const;  ///< where in the animation that is

    bool IsReversed() const { return m_IsReversed; }
    void SetReversed(bool reversed);  ///< midway it turns round where it stands

    bool loop = false;
    float timeScale = 1;
    float mixDuration = 0;  ///< seconds in which it takes over from the one before; 0 cuts
    /// For how much of the next one's mix, 0 to 1, its attachment keys still count.
    float attachmentThreshold = 0;
    CallbackChain<Ptr<TrackEntry>> completed;  ///< at the end of every loop

private:
    friend class SkeletonTracks;

    struct Notice {
        Ptr<TrackEntry> entry;
        const std::string* event;  ///< null: completed
    };

    void Advance(float seconds, std::vector<Notice>* notices);
    void Notify(double from, double to, std::vector<Notice>& notices);
    float GetMix() const { return m_MixTime < mixDuration ? m_MixTime / mixDuration : 1; }

    int m_Track = 0;
    Ptr<SkeletonClip> m_Clip;
    const SkeletonAsset::Binding* m_Binding = nullptr;  // only used by the tracks, which hold the asset
    double m_Time = 0;
    float m_MixTime = 0;
    bool m_IsReversed = false;
    bool m_HasMoved = false;  // until then, what happens at its very time is still to come
};

}  // namespace halcyon
