/*
 * Sends one animation name to a model's live skeletons and then to its baked meshes.
 * PlayAnimationForce records the name and plays it on both sets; PlayAnimationWeak first compares
 * against that record, so it can skip a restart. Release clears the record, which makes the next
 * weak request start anew.
 */
#include "game/stage/avatar/MultipleAnimation.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void MultipleAnimation::SetActorType(ActorType type) {
    m_ActorType = type;
    UpdateUpdateMode();
}

// Other types leave the modes as they are. The list is public, so a skeleton added after
// SetActorType gets the mode by another call to this.
void MultipleAnimation::UpdateUpdateMode() {
    if (m_ActorType != ActorType::Building) return;
    for (const Ref<SkeletonRenderer>& animation : animations)
        if (animation) animation->SetUpdateMode(SkeletonUpdateMode::Full);
}

// A name that is already recorded counts as success: nothing restarts, and the callback passed
// with it is dropped.
bool MultipleAnimation::PlayAnimationWeak(const std::string& name, bool loop,
                                          const Callback<void()>& callback) {
    return name == m_AnimationName || PlayAnimationForce(name, loop, callback);
}

bool MultipleAnimation::PlayAnimationForce(const std::string& name, bool loop,
                                           const Callback<void()>& callback) {
    m_AnimationName = name;
    // Kept in a local so that both sets get the name: with the two calls joined by ||, skeletons
    // that play would keep PlayBaked from running.
    const bool skeletonsPlay = PlaySkeletons(name, loop, callback);
    return PlayBaked(name, loop, callback) || skeletonsPlay;
}

bool MultipleAnimation::PlaySkeletons(const std::string& name, bool loop, const Callback<void()>& callback) {
    if (animations.empty()) return false;
    for (const Ref<SkeletonRenderer>& animation : animations) {
        const bool leads = &animation == &animations.front();
        const Ptr<SkeletonClip> clip =
            animation && animation->HasData() ? animation->GetAsset()->FindAnimation(name) : nullptr;
        // The leader comes first in the loop, so its missing clip returns before a skeleton has
        // changed. A follower without the clip is skipped and the rest play on.
        if (!clip) {
            if (animation) XLogger::LogError(GetObject()->GetName() + " can't find animation " + name);
            if (leads) return false;
            continue;
        }
        const Ptr<TrackEntry> entry = animation->GetTracks()->SetAnimation(0, clip, loop);
        if (leads && callback)
            entry->completed.Add([callback](const Ptr<TrackEntry>& ended) {
                ended->completed.Clear();  // of a loop, the first end counts
                callback();
            });
    }
    return true;
}

bool MultipleAnimation::PlayBaked(const std::string& name, bool loop, const Callback<void()>& callback) {
    if (gpuAnimations.empty() || !gpuAnimations.front()) return false;
    // Play returns the seconds left, and 0 for an unknown name, so the followers start after the
    // leader has accepted. They get no callback.
    if (gpuAnimations.front()->Play(name, loop, 0, callback) <= 0) return false;
    for (std::size_t i = 1; i < gpuAnimations.size(); ++i)
        if (gpuAnimations[i]) gpuAnimations[i]->Play(name, loop);
    return true;
}

void MultipleAnimation::SetPaused(bool isPaused) {
    for (const Ref<SkeletonRenderer>& animation : animations)
        if (animation) animation->SetTimeScale(isPaused ? 0 : 1);
    for (const Ref<GPUAnimation>& animation : gpuAnimations)
        if (animation) isPaused ? animation->Pause() : animation->Play();
}

void MultipleAnimation::Renew() {
    // With the old name still recorded, PlayAnimationWeak would take it as playing on skeletons
    // that were just rebuilt.
    Release();
    SetPaused(false);
    for (const Ref<SkeletonRenderer>& animation : animations)
        if (animation) animation->Rebuild();
    for (const Ref<GPUAnimation>& animation : gpuAnimations)
        if (animation) animation->Forget();
}

HALCYON_DESCRIBE(MultipleAnimation) {
    using Self = MultipleAnimation;
    type.Method("PlayAnimationWeak", &Self::PlayAnimationWeak, nullptr)
        .Method("PlayAnimationForce", &Self::PlayAnimationForce, nullptr)
        .Setting("animations", &Self::animations)
        .Setting("gpuAnimations", &Self::gpuAnimations)
        .Method("SetActorType", &Self::SetActorType)
        .Method("UpdateUpdateMode", &Self::UpdateUpdateMode)
        .Method("Release", &Self::Release);
}

}  // namespace halcyon
