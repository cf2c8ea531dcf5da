#include "engine/skeleton/SkeletonPlayer.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace halcyon {

void SkeletonPlayer::SetAsset(Ptr<SkeletonAsset> asset) {
    if (m_Asset && asset != m_Asset) {  // those names were meant for another skeleton
        m_FirstSkin.clear();
        m_FirstAnimation.clear();
    }
    m_Asset = std::move(asset);
    Rebuild();
}

void SkeletonPlayer::Rebuild() {
    Silence();
    m_Skeleton = Make<Skeleton>(m_Asset);
    m_Tracks = Make<SkeletonTracks>(m_Skeleton);
    if (!m_Asset) return;
    try {
        if (!m_FirstSkin.empty()) m_Skeleton->SetSkinNamed(m_FirstSkin);
        if (!m_FirstAnimation.empty()) m_Tracks->SetAnimation(0, m_FirstAnimation, m_FirstLoops);
    } catch (const Error& error) {
        Log::Error(m_Asset->ToString() + ": " + error.Message());
    }
    m_Tracks->Apply();
}

const Ptr<Skeleton>& SkeletonPlayer::GetSkeleton() {
    // The asset is gone when its bundle was unloaded with all its objects.
    if (!m_Skeleton || !m_Skeleton->GetAsset()) Rebuild();
    return m_Skeleton;
}

const Ptr<SkeletonTracks>& SkeletonPlayer::GetTracks() {
    GetSkeleton();
    return m_Tracks;
}

void SkeletonPlayer::Advance(float seconds) {
    GetTracks()->Advance(seconds * m_TimeScale);
    m_Tracks->Apply();
}

void SkeletonPlayer::Step(bool poses) {
    GetTracks()->Advance(float(Clock::Step()) * m_TimeScale);
    m_Tracks->RaiseNotices();
    if (poses) PoseNow();  // last, so that what a handler has started shows in this frame
}

void SkeletonPlayer::Silence() {
    if (m_Tracks) m_Tracks->ClearTracks();
}

}  // namespace halcyon
