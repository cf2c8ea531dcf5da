/*
 * Wraps one pooled model and finds its mesh renderer and skeleton renderer. `setGameObject` notes
 * the state that the model came with and hands its skeleton to the attachments; `release` restores
 * that state and gives the model back. In between, calls go through getters that answer null once
 * the lease has ended, so they then do nothing. Repacking is a request held in `m_RepackDirty`
 * until the skeleton's object is active.
 */
#include "game/stage/avatar/skeletal/SkelAvatar.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

void SkelAvatar::setGameObject(Ref<SceneObject> model) {
    // Null leaves everything as it was, which makes a default-constructed avatar an empty one.
    if (!model) return;
    m_Model = PoolLease(model);
    model->GetTransform()->SetLocalPosition({});
    model->GetTransform()->SetLocalRotation({});
    m_Renderer = model->GetComponentInChildren<MeshRenderer>(true);
    // Saved before anything changes the renderer, as `release` writes this block back.
    if (m_Renderer) m_Renderer->GetPropertyBlock(m_FirstBlock);
    m_Animation = model->GetComponentInChildren<SkeletonRenderer>(true);
    // A renderer without data counts as none, so an avatar can have a model and yet no skeleton.
    if (m_Animation && !m_Animation->HasData()) m_Animation = nullptr;
    if (!m_Animation) return;
    m_FirstUpdateMode = m_Animation->GetUpdateMode();
    m_Attachments->changeSkeleton(*m_Animation->GetSkeleton());
}

void SkelAvatar::release() {
    // Nothing is stripped piece by piece: the rebuild below discards the skeleton that the old
    // attachments dressed.
    m_Attachments = Make<AvatarAttachment>();
    if (const Ref<SkeletonRenderer> animation = getSkelAnimation()) {
        animation->SetUpdateMode(m_FirstUpdateMode);
        animation->Rebuild();  // skin, mirror, aim and tracks all go with the old skeleton
    }
    if (getMeshRenderer()) m_Renderer->SetPropertyBlock(&m_FirstBlock);
    // Has to be last, because the getters used above answer null once the model is given back.
    m_Model.GiveBack();
}

Ptr<Skeleton> SkelAvatar::getSkeleton() const {
    return getSkelAnimation() ? m_Animation->GetSkeleton() : nullptr;
}

Ref<Transform> SkelAvatar::FindChild(std::string_view name) const {
    return m_Model ? getModel()->GetTransform()->Find(name) : nullptr;
}

void SkelAvatar::SetParent(Ref<Transform> parent, bool worldPositionStays) {
    if (m_Model) getModel()->GetTransform()->SetParent(parent, worldPositionStays);
}

void SkelAvatar::SetVisible(bool visible) {
    if (m_Model) getModel()->SetActive(visible);
    // Carries out a request that was made while the model was hidden.
    repack();
}

void SkelAvatar::setFacingDir(FacingDir dir) {
    // Mirrors the skeleton and not the transform, so the model's own scale stays untouched.
    if (const Ptr<Skeleton> skeleton = getSkeleton()) skeleton->SetScaleX(AvatarUtil::GetMirrorScale(dir));
}

void SkelAvatar::setSortOrder(int order) {
    if (getMeshRenderer()) m_Renderer->SetSortingOrder(order);
}

void SkelAvatar::TryRepack() {
    m_RepackDirty = true;
    repack();
}

void SkelAvatar::repack() {
    // Returning here keeps the flag, so a request made too early is not lost.
    if (!m_RepackDirty || !getSkelAnimation() || !m_Animation->GetObject()->IsActiveSelf()) return;
    m_RepackDirty = false;
    AvatarUtil::RepackSkin(*getSkeleton());
}

HALCYON_DESCRIBE(SkelAvatar) {
    type.Constructor<Ref<SceneObject>>(nullptr)
        .Method("setGameObject", &SkelAvatar::setGameObject)
        .Method("release", &SkelAvatar::release)
        .Method("getModel", &SkelAvatar::getModel)
        .Method("getSkelAnimation", &SkelAvatar::getSkelAnimation)
        .Method("getMeshRenderer", &SkelAvatar::getMeshRenderer)
        .Method("getSkeleton", &SkelAvatar::getSkeleton)
        .Method("FindChild", &SkelAvatar::FindChild)
        .Method("SetParent", &SkelAvatar::SetParent)
        .Method("SetVisible", &SkelAvatar::SetVisible)
        .Method("setFacingDir", &SkelAvatar::setFacingDir)
        .Method("setSortOrder", &SkelAvatar::setSortOrder)
        .Method("ChangeSkinPart", &SkelAvatar::ChangeSkinPart)
        .Method("clearAttachment", &SkelAvatar::clearAttachment)
        .Method("printAttachment", &SkelAvatar::printAttachment)
        .Method("TryRepack", &SkelAvatar::TryRepack)
        .Method("repack", &SkelAvatar::repack);
}

}  // namespace halcyon
