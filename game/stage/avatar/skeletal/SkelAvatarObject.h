/*
 * Keeps one skeletal avatar for each facing and routes the calls of the avatar interface to two
 * places. Playing, pausing, clip lengths and the update mode go straight to the one animation
 * control that all facings share. What concerns the visible model goes through the current facing,
 * which picks an entry of the avatar array. Bones, skin data and the state of a raised render
 * queue are kept beside it, once for the whole doll.
 */
#pragma once

#include <array>
#include <vector>

#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/skeletal/AnimationControl.h"
#include "game/stage/avatar/skeletal/AvatarBone.h"

namespace halcyon {

/// The paper doll: a live skeleton that is dressed in parts. It has room for a model for each of the five
/// drawn facings; a facing without one is ignored.
class SkelAvatarObject final : public AvatarObject {
    HALCYON_CLASS(SkelAvatarObject, AvatarObject)
public:
    SkelAvatarObject();
    // Undoes a raise that is still in force, while the members it needs are still alive.
    ~SkelAvatarObject() override { revertRenderQueue(); }

    void setAnimationConfig(bool useDynamicLoad, bool useTurnTrackTime) override {
        m_Control->setAnimationConfig(useDynamicLoad, useTurnTrackTime);
    }
    void setupComponent(bool useHangBone, bool hasSkin, bool isActor) override;
    void SetDirSkeleton(FacingDir dir, Ref<SceneObject> model) override;
    void Release() override;

    Ref<SceneObject> getAvatarObject() const override;
    Ptr<SkelAvatar> GetDirSkeleton(FacingDir dir) const;
    void ChangeDir(FacingDir dir) override;
    void AttachBone(BoneEnum bone, Ref<Transform> node) override;
    void SetBonePosition(BoneEnum bone, Vector3 position) override;
    void setUpdateMode(SkeletonUpdateMode whileInvisible) override {
        m_Control->setUpdateMode(whileInvisible);
    }

    void ChangeAllDirSkin(int sex, AvatarPart part, int resId) override;
    void clearAttachment();  ///< strips its models and forgets them; they are not given back

    /// Draws all that hangs below its parent after other blended things.
    void changeRenderQueue();
    // Runs from the destructor too, so it has to cope with a doll that was never raised.
    void revertRenderQueue();

    bool PlayAnimationWeak(const AnimationParam& request) override {
        return m_Control->PlayAnimationWeak(request);
    }
    bool PlayAnimationForce(const AnimationParam& request) override {
        return m_Control->PlayAnimationForce(request);
    }
    // Answers true whatever the control does, so unlike with the two calls above the result says
    // nothing about the request.
    bool PlayUpperAnimationForce(const AnimationParam& request) override {
        m_Control->PlayUpperAnimationForce(request);
        return true;
    }
    void PlayFaceAnimation(const AnimationParam& request) override { m_Control->PlayFaceAnimation(request); }
    void PauseAnimation() override { m_Control->PauseAnimation(); }
    void ContinueAnimation() override { m_Control->ContinueAnimation(); }
    void SetActionBackwards(int track, bool isBackwards) override {
        m_Control->SetActionBackwards(track, isBackwards);
    }
    void StopAnimation() override { m_Control->StopAnimation(); }
    void ClearUpperAnimation() override { m_Control->ClearUpperAnimation(); }
    float getAnimationLength(const std::string& name) const override {
        return m_Control->getClipLength(name);
    }
    std::string getCurrentAnimationName() const override { return m_Control->getCurrentAnimationName(); }

    void printAllAttachment() const;
    void printAnimation() const;

    CallbackChain<const std::string&> EventOnSkelEventEnter;

private:
    Ptr<SkelAvatar> GetCurrent() const { return GetDirSkeleton(m_CurrentDir); }
    Ref<Renderer> GetRenderer() const override;
    void StopRaising();

    std::array<Ptr<SkelAvatar>, Facing::kSlotCount> m_Avatars;
    // A new doll faces right, so a model set for that facing can be painted without a call of
    // ChangeDir.
    FacingDir m_CurrentDir = FacingDir::Right;
    // Made with the doll and never replaced, which is why the forwarding methods above use it
    // without a null check.
    const Ptr<AnimationControl> m_Control = Make<AnimationControl>();
    Ptr<AvatarBone> m_Bones;
    Ptr<AvatarSkinData> m_SkinData;  // what it wears

    // This flag, the materials and the timer describe one raise and have to change together.
    bool m_IsRaised = false;
    std::vector<Ptr<Material>> m_RaisedMaterials;
    int m_RaiseTimer = -1;
};

}  // namespace halcyon
