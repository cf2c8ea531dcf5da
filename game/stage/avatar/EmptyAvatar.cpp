/*
 * Holds one pooled model under the actor's transform and turns it as a whole, with angles from the
 * facing table.
 */
#include "game/stage/avatar/EmptyAvatar.h"

#include "engine/object/ClassBuilder.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

void EmptyAvatar::SetDirSkeleton(FacingDir, Ref<SceneObject> model) {
    if (!model) return;
    m_Model = PoolLease(model);
    // Keeps the model's local placement under its new parent.
    model->GetTransform()->SetParent(m_ParentTf, false);
    model->GetTransform()->SetLocalRotation({});
}

void EmptyAvatar::ChangeDir(FacingDir dir) {
    if (m_Model)
        m_Model.Get()->GetTransform()->SetLocalEulerAngles({0, 0, AvatarUtil::GetFacingDirRotation(dir)});
}

void EmptyAvatar::AttachBone(BoneEnum bone, Ref<Transform> node) {
    const Ref<Transform> child = FindChild(BoneNameUtil::getBoneName(bone));
    // The node is placed once and not reparented, so it does not follow later moves of the child.
    if (child && node) node->SetLocalPosition(child->GetLocalPosition());
}

HALCYON_DESCRIBE(EmptyAvatar) {
    type.Constructor<>();
}

}  // namespace halcyon
