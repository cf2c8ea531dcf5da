/*
 * Drives the Animator on the same object by state name. The component keeps no playback state:
 * each call looks the Animator up anew, and pausing is nothing but speed 0. Play may start by
 * itself when the component is enabled, if the settings ask for it and give a name.
 */
#include "game/stage/render/AnimatorAnimation.h"

#include "engine/animation/Animator.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void AnimatorAnimation::OnEnabled() {
    if (OnEnableAutoPlay && !AutoPlayAnimationName.empty()) Play(AutoPlayAnimationName);
}

bool AnimatorAnimation::Play(const std::string& name) {
    const Ref<Animator> animator = GetComponent<Animator>();
    if (!animator) return false;
    animator->Play(name);
    // Pause leaves the speed at 0, and without this a state started afterwards would stand still.
    animator->SetSpeed(1);
    return true;
}

void AnimatorAnimation::Stop() {
    if (const Ref<Animator> animator = GetComponent<Animator>()) animator->Stop();
}

void AnimatorAnimation::SetSpeed(float speed) {
    if (const Ref<Animator> animator = GetComponent<Animator>()) animator->SetSpeed(speed);
}

// An empty name is never the current state, whatever the Animator answers for the layer.
bool AnimatorAnimation::IsCurrentState(const std::string& name) const {
    const Ref<Animator> animator = GetComponent<Animator>();
    return animator && !name.empty() && animator->GetStateName(baseLayer) == name;
}

// Takes the name of a clip, not of a state; the first clip with that name counts.
float AnimatorAnimation::GetAnimationLength(const std::string& clipName) const {
    if (const Ref<Animator> animator = GetComponent<Animator>())
        for (const Ptr<AnimationClip>& clip : animator->GetClips())
            if (clip->GetName() == clipName) return clip->GetLength();
    return 0;
}

HALCYON_DESCRIBE(AnimatorAnimation) {
    using Self = AnimatorAnimation;
    // Scripts may call Release, which has nothing to do here.
    type.Extension("Release", [](Self&) {})
        .Setting("baseLayer", &Self::baseLayer)
        .Setting("OnEnableAutoPlay", &Self::OnEnableAutoPlay)
        .Setting("AutoPlayAnimationName", &Self::AutoPlayAnimationName)
        .Method("Play", &Self::Play)
        .Method("Pause", &Self::Pause)
        .Method("ContinueAnimation", &Self::ContinueAnimation)
        .Method("Stop", &Self::Stop)
        .Method("IsCurrentState", &Self::IsCurrentState)
        .Method("GetAnimationLength", &Self::GetAnimationLength);
}

}  // namespace halcyon
