/*
 * Plays named clips on a skeleton and remembers what was asked for, so that another skeleton can
 * take it up. Each play goes through playAnim, which stores the request for its track, and Start,
 * which sets the clip and its timing. SetAnimation leaves the old skeleton through Detach, applies
 * the kept settings to the new one and repeats the stored request. Requests made without a
 * skeleton are stored in the same way and begin once one is set.
 */
#include "game/stage/avatar/skeletal/AnimationControl.h"

#include <algorithm>
#include <cmath>

#include "assets/facade/ResFacade.h"
#include "engine/core/Format.h"
#include "engine/core/Intern.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

// ---- The skeleton ----

void AnimationControl::SetAnimation(Ref<SkeletonRenderer> animation, float startPosition) {
    // A skeleton without data changes nothing: the present one stays attached and keeps playing.
    if (!animation || !animation->HasData()) return;
    // One track is taken up again: the upper one while it has a name, else the basic one.
    const int track = m_UpperAnimationName.empty() ? kBasicTrack : kUpperTrack;
    // Has to come before Detach, after which the old skeleton can no longer be reached.
    if (m_Animation && track == kUpperTrack) m_Animation->GetTracks()->SetEmptyAnimation(track, 0);
    Detach();

    m_Animation = animation;
    // Names the folder in loadAnimationAsset: an asset "Hero" with the clip "idle" is sought at
    // "Roles/animations/hero/idle.asset".
    m_AssetName = Text::ToLower(animation->GetAsset()->GetName());
    animation->SetTimeScale(m_TimeScale);
    animation->SetUpdateMode(m_UpdateMode);
    animation->GetTracks()->eventRaised.Add({this, &AnimationControl::OnSkelEvent});

    if (const auto last = m_Requests.find(track); last != m_Requests.end()) {
        // A copy, because playAnim overwrites the stored request and sets its start position to 0
        // before Start would read it.
        AnimationParam request = last->second;
        request.startPosition = startPosition;
        playAnim(track, request);
    }
}

void AnimationControl::Detach() {
    if (!m_Animation) return;
    // Events and callbacks are taken off so that the old skeleton cannot call back into this
    // object. GetEntry needs m_Animation, so that is cleared last.
    m_Animation->GetTracks()->eventRaised.Remove({this, &AnimationControl::OnSkelEvent});
    for (const auto& [track, request] : m_Requests)
        if (const Ptr<TrackEntry> entry = GetEntry(track)) entry->completed.Clear();
    m_Animation->SetTimeScale(1);
    m_Animation = nullptr;
}

void AnimationControl::Release() {
    // The order matters: clearing the upper track needs the skeleton, and Detach walks the
    // requests to find the entries whose callbacks it clears.
    ClearUpperAnimation();
    Detach();
    m_Requests.clear();
    m_AnimationName.clear();
}

void AnimationControl::setAnimationConfig(bool useDynamicLoad, bool useTurnClipTime) {
    m_DynamicLoadAnim = useDynamicLoad;
    m_IsUseTurnClipTime = useTurnClipTime;
}

void AnimationControl::setUpdateMode(SkeletonUpdateMode whileInvisible) {
    m_UpdateMode = whileInvisible;
    if (m_Animation) m_Animation->SetUpdateMode(whileInvisible);
}

void AnimationControl::SetTimeScale(float scale) {
    // Kept as well as applied, so that a skeleton set later runs at the same speed.
    m_TimeScale = scale;
    if (m_Animation) m_Animation->SetTimeScale(scale);
}

Ptr<SkeletonClip> AnimationControl::loadAnimationAsset(const std::string& name) const {
    return ResFacade::LoadDataAssetByPath(Intern({"Roles/animations/", m_AssetName, "/", name, ".asset"}))
        .As<SkeletonClip>();
}

// ---- Playing ----

float AnimationControl::playAnim(int track, const AnimationParam& request) {
    // Mix, start and callback are left out, so a repeat on another skeleton begins without a blend
    // and does not call the first caller again.
    m_Requests[track] = {request.aniName, request.isLoop, 0, 0, request.actionRate};
    (track == kBasicTrack ? m_AnimationName : m_UpperAnimationName) = request.aniName;
    // Not lost: SetAnimation plays the stored request later. The caller only learns that no length
    // is known yet.
    if (!m_Animation) return -1;
    try {
        return Start(track, request);
    } catch (const Error& error) {
        // A clip that cannot be set is logged and answered with -1, like a missing one; the
        // request stays stored.
        XLogger::LogError(m_Animation->GetAsset()->GetName() + error.what());
        return -1;
    }
}

float AnimationControl::Start(int track, const AnimationParam& request) {
    Ptr<TrackEntry> entry;
    if (!m_DynamicLoadAnim) {
        entry = m_Animation->GetTracks()->SetAnimation(track, request.aniName, request.isLoop);
    } else if (const Ptr<SkeletonClip> clip = loadAnimationAsset(request.aniName)) {
        entry = m_Animation->GetTracks()->SetAnimation(track, clip, request.isLoop);
    } else {
        XLogger::LogError("找不到动画：" + request.aniName);
        return -1;
    }

    // In seconds as played: a clip of 2 seconds at rate 2 lasts 1, and so it does at rate -2,
    // thanks to the absolute value.
    const float length = std::abs(entry->GetDuration() / request.actionRate);
    // A start past the end is held at the end, so the result below is never negative. A clip of no
    // length starts at 0.
    const float start = length > 0 ? std::min(request.startPosition, length) : 0;
    // Keeps the value of the first play, so getClipLength answers for the rate used then, not for
    // a later one.
    m_ClipLengths.try_emplace(request.aniName, length);
    entry->timeScale = request.actionRate;
    entry->mixDuration = request.mixDuration;
    entry->attachmentThreshold = 1;
    entry->SetTrackTime(start);
    if (request.callback) entry->completed.Add([then = request.callback](const Ptr<TrackEntry>&) { then(); });
    // Last, so that the pose is taken with the start time and rate set above.
    m_Animation->Advance(0.001f);  // so that the new pose shows in this frame
    // What is left to play: a length of 1 with a start at 0.25 gives 0.75.
    return length - start;
}

bool AnimationControl::PlayAnimationWeak(const AnimationParam& request) {
    // The same name counts as success without a restart, so a new rate, start or callback in the
    // request has no effect.
    return (!m_AnimationName.empty() && m_AnimationName == request.aniName) || PlayAnimationForce(request);
}

void AnimationControl::StopAnimation() {
    m_AnimationName.clear();
    // Without its request, the stopped clip is not taken up again by a later SetAnimation.
    m_Requests.erase(kBasicTrack);
    if (m_Animation) m_Animation->GetTracks()->SetEmptyAnimation(kBasicTrack, 0);
    ClearUpperAnimation();
}

void AnimationControl::ClearUpperAnimation() {
    if (m_UpperAnimationName.empty()) return;
    // The name also decides which track SetAnimation resumes, so clearing it hands that back to
    // the basic one.
    m_UpperAnimationName.clear();
    m_Requests.erase(kUpperTrack);
    if (m_Animation) m_Animation->GetTracks()->SetEmptyAnimation(kUpperTrack, 0);
}

void AnimationControl::SetActionBackwards(int track, bool isBackwards) {
    if (const Ptr<TrackEntry> entry = GetEntry(track)) entry->SetReversed(isBackwards);
}

Ptr<TrackEntry> AnimationControl::GetEntry(int track) const {
    // A stopped track still holds the empty animation; asking for the request as well keeps that
    // from being passed off as a playing clip.
    return m_Animation && m_Requests.contains(track) ? m_Animation->GetTracks()->GetCurrent(track) : nullptr;
}

float AnimationControl::GetBasicTrackTime() const {
    const Ptr<TrackEntry> entry = GetEntry(kBasicTrack);
    return entry ? entry->GetTrackTime() : 0;
}

float AnimationControl::getClipLength(const std::string& name) const {
    const auto known = m_ClipLengths.find(name);
    // 0 stands for a clip that has not been started here, since lengths are only learned in Start.
    return known == m_ClipLengths.end() ? 0 : known->second;
}

HALCYON_DESCRIBE(AnimationControl) {
    using Self = AnimationControl;
    DescribePlay<Self, &Self::PlayAnimationWeak>(type, "PlayAnimationWeak");
    DescribePlay<Self, &Self::PlayAnimationForce>(type, "PlayAnimationForce");
    DescribePlay<Self, &Self::PlayUpperAnimationForce>(type, "PlayUpperAnimationForce");
    DescribePlay<Self, &Self::PlayFaceAnimation>(type, "PlayFaceAnimation");
    type.Constructor<>()
        .Extension(
            "playAnim",
            [](Self& control, std::string name, int track, float start, bool isLoop, float mix, float rate,
               Callback<void()> callback) {
                // Scripts give the start before the mix, while the request takes the mix first, so
                // the two change places here.
                return control.playAnim(track,
                                        {std::move(name), isLoop, mix, start, rate, std::move(callback)});
            },
            nullptr)
        .Method("SetAnimation", &Self::SetAnimation, 0.0f)
        .Method("Release", &Self::Release)
        .Method("setAnimationConfig", &Self::setAnimationConfig)
        .Property("isUseTurnClipTime", &Self::isUseTurnClipTime)
        .Method("setUpdateMode", &Self::setUpdateMode)
        .Method("loadAnimationAsset", &Self::loadAnimationAsset)
        .Method("StopAnimation", &Self::StopAnimation)
        .Method("ClearUpperAnimation", &Self::ClearUpperAnimation)
        .Method("PauseAnimation", &Self::PauseAnimation)
        .Method("ContinueAnimation", &Self::ContinueAnimation)
        .Method("SetActionBackwards", &Self::SetActionBackwards)
        .Method("GetBasicTrackTime", &Self::GetBasicTrackTime)
        .Method("getClipLength", &Self::getClipLength)
        .Method("getCurrentAnimationName", &Self::getCurrentAnimationName)
        .Method("getUpperAnimationName", &Self::getUpperAnimationName)
        .Property("EventOnSkelEventEnter", &Self::EventOnSkelEventEnter);
}

}  // namespace halcyon
