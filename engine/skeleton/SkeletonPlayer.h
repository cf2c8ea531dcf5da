#pragma once

#include <string>

#include "engine/skeleton/SkeletonTracks.h"

namespace halcyon {

/// What the skeleton in the world and the one in the UI have in common. It answers at any time: also before
/// its component was created, and while that is inactive.
class SkeletonPlayer {
public:
    virtual ~SkeletonPlayer() = default;

    bool HasData() const { return bool(m_Asset); }
    const Ptr<SkeletonAsset>& GetAsset() const { return m_Asset; }
    void SetAsset(Ptr<SkeletonAsset> asset);  ///< rebuilds
    /// As new: another skeleton and other tracks, with the skin and the animation of its template.
    void Rebuild();

    // Never nothing; without data they are empty.
    const Ptr<Skeleton>& GetSkeleton();
    const Ptr<SkeletonTracks>& GetTracks();

    float GetTimeScale() const { return m_TimeScale; }
    void SetTimeScale(float scale) { m_TimeScale = scale; }

    /// Moves the tracks on at once, by this times its time scale, and poses. Notices wait for its own step.
    void Advance(float seconds);
    void PoseNow() { GetTracks()->Apply(); }

    /// How long a skeleton unit is in the space of its object.
    virtual float GetUnitLength() const = 0;

protected:
    /// The step of a frame.
    void Step(bool poses);
    /// Nothing more is heard of it, also not in a step that is under way.
    void Silence();

    template <class C>
    static ClassBuilder<C>& DescribePlayer(ClassBuilder<C>& type) {
        return type.template Implements<SkeletonPlayer>()
            .Stored("skeleton", &SkeletonPlayer::m_Asset)
            .Stored("skin", &SkeletonPlayer::m_FirstSkin)
            .Stored("animation", &SkeletonPlayer::m_FirstAnimation)
            .Stored("loop", &SkeletonPlayer::m_FirstLoops)
            .Stored("timeScale", &SkeletonPlayer::m_TimeScale)
            .Property("hasData", &SkeletonPlayer::HasData)
            .Property("asset", &SkeletonPlayer::GetAsset, &SkeletonPlayer::SetAsset)
            .Property("skeleton", &SkeletonPlayer::GetSkeleton)
            .Property("tracks", &SkeletonPlayer::GetTracks)
            .Property("timeScale", &SkeletonPlayer::GetTimeScale, &SkeletonPlayer::SetTimeScale)
            .Method("Rebuild", &SkeletonPlayer::Rebuild)
            .Method("Advance", &SkeletonPlayer::Advance)
            .Method("PoseNow", &SkeletonPlayer::PoseNow);
    }

private:
    Ptr<SkeletonAsset> m_Asset;
    std::string m_FirstSkin, m_FirstAnimation;
    bool m_FirstLoops = true;
    float m_TimeScale = 1;

    Ptr<Skeleton> m_Skeleton;
    Ptr<SkeletonTracks> m_Tracks;
};

}  // namespace halcyon
