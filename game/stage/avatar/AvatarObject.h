#pragma once

#include <string>
#include <vector>

#include "config/avatar/AvatarSkinData.h"
#include "engine/scene/Transform.h"
#include "game/stage/avatar/AnimationParam.h"
#include "game/stage/avatar/BoneEnum.h"
#include "game/stage/avatar/FacingDir.h"
#include "game/stage/avatar/Looks.h"

namespace halcyon {

enum class SkeletonUpdateMode;

/// What an actor does to its model, whatever animates that. There is one for each loaded model; each kind
/// overrides what its models can do, and all else is harmless. Actor.h says what the operations mean.
class AvatarObject : public Counted {
    HALCYON_CLASS(AvatarObject, Counted)
public:
    using ReleasedByOwner = void;

    // ---- Life: these three, then the model, at last Release ----

    void setAvatarParent(Ref<Transform> parent) { m_ParentTf = parent; }
    virtual void setAnimationConfig(bool useDynamicLoad, bool useTurnTrackTime) {}
    /// `isActor`: its materials have their alpha apart.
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

    Looks& GetLooks();  ///< of its actor, once it has one
    template <class Part>
    Part& GetPart() {
        return GetLooks();
    }
    void SetLooks(Ptr<Looks> looks);
    void Paint();
    void Arrange();  ///< in the order of drawing
    virtual void ChangeAllDirSkin(int sex, AvatarPart part, int resId) {}

    // ---- Animation ----

    virtual bool PlayAnimationWeak(const AnimationParam& request) { return true; }
    virtual bool PlayAnimationForce(const AnimationParam& request) { return true; }
    /// Where there is only one layer, it plays there.
    virtual bool PlayUpperAnimationForce(const AnimationParam& request) {
        return PlayAnimationForce(request);
    }
    virtual void PlayFaceAnimation(const AnimationParam& request) {}
    virtual void PauseAnimation() {}
    virtual void ContinueAnimation() {}
    virtual void SetActionBackwards(int track, bool isBackwards) {}
    virtual void StopAnimation() {}
    virtual void ClearUpperAnimation() {}
    virtual float getAnimationLength(const std::string& name) const { return 0; }
    virtual std::string getCurrentAnimationName() const { return {}; }

protected:
    virtual Ref<Renderer> GetRenderer() const { return nullptr; }  ///< of what has looks

    Ref<Transform> m_ParentTf;
    bool m_HasAlpha = false;  // its materials have their alpha apart

private:
    Ptr<Looks> m_Looks;
};

}  // namespace halcyon
