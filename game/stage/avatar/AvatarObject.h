#pragma once

#include <string>
#include <vector>

#include "config/avatar/AvatarSkinData.h"
#include "engine/render/Texture.h"
#include "engine/scene/Transform.h"
#include "game/stage/avatar/AnimationParam.h"
#include "game/stage/avatar/BoneEnum.h"
#include "game/stage/avatar/FacingDir.h"

namespace halcyon {

enum class SkeletonUpdateMode;

/// What an actor does to its model, whatever animates that. There is one for each loaded model; each kind
/// overrides what its models can do, and all else is harmless. Actor.h says what the operations mean.
class AvatarObject : public Counted {
    HALCYON_CLASS(AvatarObject, Counted)
public:
    // ---- Life: these three, then the model, at last Release ----

    void setAvatarParent(Ref<Transform> parent) { m_ParentTf = parent; }
    virtual void setAnimationConfig(bool useDynamicLoad, bool useTurnTrackTime) {}
    /// `isActor`: it has materials of its own to write colours into.
    virtual void setupComponent(bool useHangBone, bool hasSkin, bool isActor = false) {}
    /// Takes over a model that is drawn for that facing.
    virtual void SetDirSkeleton(FacingDir dir, Ref<SceneObject> model) {}
    /// Gives the model back to its pool, as new.
    virtual void Release() {}

    // ---- The model ----

    virtual Ref<SceneObject> getAvatarObject() const { return nullptr; }
    Ref<Transform> FindChild(std::string_view path) const;
    Ref<Component> GetComponentOnModel(const Type* type) const;
    std::vector<Ref<Component>> GetComponentsOnModel(const Type* type) const;
    void SetPosition(Vector3 localPosition);
    virtual void ChangeDir(FacingDir dir) {}
    virtual void AttachBone(BoneEnum bone, Ref<Transform> node) {}
    virtual void SetBonePosition(BoneEnum bone, Vector3 position) {}
    virtual void setUpdateMode(SkeletonUpdateMode whileInvisible) {}
    void openDebug() {}  ///< nothing depends on it

    // ---- Looks ----

    virtual void ChangeAllDirSkin(int sex, AvatarPart part, int resId) {}
    virtual void setColor(Color color) {}
    void resetColor() { setColor({1, 1, 1, 1}); }
    virtual void setAddColor(Color color) {}
    void resetAddColor() { setAddColor({0, 0, 0, 0}); }
    virtual void setBlendTexture(float amount, Ptr<Texture> texture) {}
    virtual void playWhiteBlink() {}
    virtual void playColorBlink(Color color, float seconds) {}
    virtual void SetRendererAlpha(float alpha) {}
    virtual void setSortOrder(int order) {}

    // ---- Animation ----

    virtual bool PlayAnimationWeak(const AnimationParam& request) { return true; }
    virtual bool PlayAnimationForce(const AnimationParam& request) { return true; }
    /// Where there is only one layer, it plays there.
    virtual void PlayUpperAnimationForce(const AnimationParam& request) { PlayAnimationForce(request); }
    virtual void PlayFaceAnimation(const AnimationParam& request) {}
    virtual void PauseAnimation() {}
    virtual void ContinueAnimation() {}
    virtual void SetActionBackwards(int track, bool isBackwards) {}
    virtual void StopAnimation() {}
    virtual void ClearUpperAnimation() {}
    virtual float getAnimationLength(const std::string& name) const { return 0; }
    virtual std::string getCurrentAnimationName() const { return {}; }

    // ---- For the kinds that flash ----

    void stopPlayWhiteBlink();
    void playWhiteBlinkComplete();

protected:
    void Blink(Color color, float seconds);  ///< unless one is under way
    void BlinkWhite();

    Ref<Transform> m_ParentTf;
    float m_Alpha = 1;

private:
    int m_BlinkTimer = -1;
};

}  // namespace halcyon
