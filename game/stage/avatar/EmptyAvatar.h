#pragma once

#include "framework/objectpool/PoolLease.h"
#include "game/stage/avatar/AvatarObject.h"

namespace halcyon {

/// A model that does not move. It turns in its plane with its facing, and its bones are children of it.
class EmptyAvatar final : public AvatarObject {
    HALCYON_CLASS(EmptyAvatar, AvatarObject)
public:
    void SetDirSkeleton(FacingDir dir, Ref<SceneObject> model) override;
    void Release() override { m_Model.GiveBack(); }

    Ref<SceneObject> getAvatarObject() const override { return m_Model.Get(); }
    void ChangeDir(FacingDir dir) override;
    void AttachBone(BoneEnum bone, Ref<Transform> node) override;

private:
    PoolLease m_Model;
};

}  // namespace halcyon
