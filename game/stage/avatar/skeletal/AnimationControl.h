#pragma once

#include <map>
#include <string>

#include "engine/skeleton/SkeletonRenderer.h"
#include "game/stage/avatar/AnimationParam.h"

namespace halcyon {

/// Plays on the three layers of one skeleton: the whole body, over it the upper body, over both the face.
class AnimationControl : public Counted {
    HALCYON_CLASS(AnimationControl, Counted)
public:
    enum Track { kBasicTrack, kUpperTrack, kFaceTrack };

    /// Goes on with the last request on this skeleton, without its callback.
    void SetAnimation(Ref<SkeletonRenderer> animation, float startPosition = 0);
    void Release();

    /// With `useDynamicLoad` animations are assets of their own, loaded when they are first played.
    void setAnimationConfig(bool useDynamicLoad, bool useTurnClipTime);
    bool isUseTurnClipTime() const { return m_IsUseTurnClipTime; }
    void setUpdateMode(SkeletonUpdateMode whileInvisible);
    Ptr<SkeletonClip> loadAnimationAsset(const std::string& name) const;

    /// The seconds left to play. -1 when it fails: what played plays on, but the request counts as the
    /// current one.
    float playAnim(int track, const AnimationParam& request);
    bool PlayAnimationWeak(const AnimationParam& request);  ///< unless it is the current one
    bool PlayAnimationForce(const AnimationParam& request) { return playAnim(kBasicTrack, request) >= 0; }
    void PlayUpperAnimationForce(const AnimationParam& request) { playAnim(kUpperTrack, request); }
    void PlayFaceAnimation(const AnimationParam& request) { playAnim(kFaceTrack, request); }
    void StopAnimation();
    void ClearUpperAnimation();
    void PauseAnimation() { SetTimeScale(0); }
    void ContinueAnimation() { SetTimeScale(1); }
    void SetActionBackwards(int track, bool isBackwards);

    float GetBasicTrackTime() const;
    /// At the rate at which it was first played; 0 before that.
    float getClipLength(const std::string& name) const;
    const std::string& getCurrentAnimationName() const { return m_AnimationName; }
    /// Of the upper body, or of the face.
    const std::string& getUpperAnimationName() const { return m_UpperAnimationName; }

    CallbackChain<const std::string&> EventOnSkelEventEnter;

private:
    float Start(int track, const AnimationParam& request);
    Ptr<TrackEntry> GetEntry(int track) const;
    void Detach();
    void SetTimeScale(float scale);
    void OnSkelEvent(Ptr<TrackEntry> entry, const std::string& name) { EventOnSkelEventEnter(name); }

    Ref<SkeletonRenderer> m_Animation;
    std::string m_AssetName;                   // in lower case
    std::map<int, AnimationParam> m_Requests;  // the last one of each track, to go on with
    std::map<std::string, float> m_ClipLengths;
    std::string m_AnimationName, m_UpperAnimationName;
    SkeletonUpdateMode m_UpdateMode = SkeletonUpdateMode::Nothing;
    float m_TimeScale = 1;
    bool m_DynamicLoadAnim = true, m_IsUseTurnClipTime = true;
};

}  // namespace halcyon
