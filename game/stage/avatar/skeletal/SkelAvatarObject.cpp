/*
 * Runs a figure that has a separate model per facing slot, together with one animation control,
 * optional bone followers and optional skin data shared by them. `setupComponent` decides which
 * options exist; calls that need a lacking one do nothing. `SetDirSkeleton` fills the slots, and
 * the avatar that is current also gets the animation and the followers. Skin changes go to the
 * models of all slots. While the render queue is raised, a skin change also starts a short timer
 * that raises the materials again, since dressing can bring in new ones.
 */
#include "game/stage/avatar/skeletal/SkelAvatarObject.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/time/TimeFacade.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

static constexpr int kUsualQueue = 3000, kRaisedQueue = 3001;
static constexpr float kRaiseDelay = 0.05f;

// ---- Life ----

SkelAvatarObject::SkelAvatarObject() {
    // Passes skeleton events on, so listeners stay subscribed here while the skeletons under the
    // control change.
    m_Control->EventOnSkelEventEnter.Add(
        {this, [this](const std::string& name) { EventOnSkelEventEnter(name); }});
}

void SkelAvatarObject::setupComponent(bool useHangBone, bool hasSkin, bool isActor) {
    // Existing bones are kept so that attached nodes survive a second call. The skin data,
    // however, starts afresh, so parts count as changed again.
    if (useHangBone && !m_Bones) m_Bones = Make<AvatarBone>();
    if (hasSkin) m_SkinData = Make<AvatarSkinData>();
    m_HasAlpha = isActor;
}

void SkelAvatarObject::SetDirSkeleton(FacingDir dir, Ref<SceneObject> model) {
    const Facing* facing = Facing::Of(dir);
    if (!facing || !model) return;
    const Ptr<SkelAvatar> avatar = m_Avatars[std::size_t(facing->slot)] = Make<SkelAvatar>(model);
    avatar->SetParent(m_ParentTf, false);
    // Models of other slots are only parented and hidden; animation and followers stay with the
    // current one.
    if (avatar != GetCurrent()) return avatar->SetVisible(false);

    // Cleared before the switch, because `SetAnimation` takes up the last request again on the new
    // skeleton.
    m_Control->ClearUpperAnimation();
    m_Control->SetAnimation(avatar->getSkelAnimation());
    if (m_Bones) m_Bones->ChangeSkelAvatar(m_CurrentDir, avatar);
}

void SkelAvatarObject::Release() {
    // A raise still waiting must not run once the models are gone. Control and followers then let
    // go before the models return to their pool.
    StopRaising();
    revertRenderQueue();
    m_Control->Release();
    if (const Ptr<AvatarBone> bones = std::exchange(m_Bones, nullptr)) bones->Release();
    for (const Ptr<SkelAvatar>& avatar : std::exchange(m_Avatars, {}))
        if (avatar) avatar->release();
}

// ---- The model ----

Ptr<SkelAvatar> SkelAvatarObject::GetDirSkeleton(FacingDir dir) const {
    const Facing* facing = Facing::Of(dir);
    return facing ? m_Avatars[std::size_t(facing->slot)] : nullptr;
}

Ref<SceneObject> SkelAvatarObject::getAvatarObject() const {
    const Ptr<SkelAvatar> avatar = GetCurrent();
    return avatar ? avatar->getModel() : nullptr;
}

Ref<Renderer> SkelAvatarObject::GetRenderer() const {
    const Ptr<SkelAvatar> avatar = GetCurrent();
    return avatar ? avatar->getMeshRenderer() : nullptr;
}

void SkelAvatarObject::ChangeDir(FacingDir dir) {
    const Ptr<SkelAvatar> avatar = GetDirSkeleton(dir);
    // A direction without a model is ignored, and the figure keeps its present one.
    if (!avatar) return;
    m_CurrentDir = dir;
    // Directions can share a slot, so the model is mirrored to suit `dir` even when it stays the
    // same.
    avatar->setFacingDir(dir);
    if (m_Bones) m_Bones->ChangeDir(dir);
}

void SkelAvatarObject::AttachBone(BoneEnum bone, Ref<Transform> node) {
    if (m_Bones) m_Bones->AttachBone(bone, node);
}

void SkelAvatarObject::SetBonePosition(BoneEnum bone, Vector3 position) {
    if (m_Bones) m_Bones->SetBonePosition(bone, position);
}

// ---- Dressing ----

void SkelAvatarObject::ChangeAllDirSkin(int sex, AvatarPart part, int resId) {
    // A part that already has this id is left alone, which spares loading and dressing it again.
    if (!m_SkinData || m_SkinData->GetPartId(part) == resId) return;
    m_SkinData->sex = sex;
    m_SkinData->SetPartId(part, resId);
    // The slot number is cast to a direction to fetch the sprites drawn for that model, so slots
    // must be numbered like the first values of `FacingDir`.
    for (std::size_t slot = 0; slot < m_Avatars.size(); ++slot)
        if (m_Avatars[slot])
            m_Avatars[slot]->ChangeSkinPart(part, AvatarUtil::getAvatarPartData(resId, FacingDir(slot)));
    // Once for all the parts that are changed together.
    if (m_IsRaised && m_RaiseTimer == -1)
        m_RaiseTimer = TimeFacade::CallLater(kRaiseDelay, {this, &SkelAvatarObject::changeRenderQueue});
}

// Also empties the slots, so `GetDirSkeleton` gives null until `SetDirSkeleton` fills them again.
void SkelAvatarObject::clearAttachment() {
    for (const Ptr<SkelAvatar>& avatar : std::exchange(m_Avatars, {}))
        if (avatar) avatar->clearAttachment();
}

// ---- The order of drawing ----

void SkelAvatarObject::changeRenderQueue() {
    // This is also the timer's callback: resetting the handle to -1 lets the next skin change
    // start a new timer.
    StopRaising();
    // Set even without a parent, so that later skin changes still ask for a raise.
    m_IsRaised = true;
    if (!m_ParentTf) return;
    for (const Ref<MeshRenderer>& renderer : m_ParentTf->GetObject()->GetComponentsInChildren<MeshRenderer>())
        for (const Ptr<Material>& material : renderer->GetSharedMaterials())
            if (material && material->GetName() != "NoRender Material") {
                material->SetRenderQueue(kRaisedQueue);
                // A repeated raise can add a material twice; reverting then merely sets the same
                // queue twice.
                m_RaisedMaterials.push_back(material);
            }
}

void SkelAvatarObject::revertRenderQueue() {
    StopRaising();
    m_IsRaised = false;
    // Each material gets the usual queue, 3000, and not the value it had before, which is not
    // recorded.
    for (const Ptr<Material>& material : std::exchange(m_RaisedMaterials, {}))
        if (material) material->SetRenderQueue(kUsualQueue);
}

void SkelAvatarObject::StopRaising() {
    // The handle is reset along with stopping, so a second call finds -1 and does nothing.
    if (m_RaiseTimer != -1) TimeFacade::StopTimer(std::exchange(m_RaiseTimer, -1));
}

// ---- Diagnostics ----

void SkelAvatarObject::printAllAttachment() const {
    // Prints the first model present and stops there, as the slots wear the same parts.
    for (const Ptr<SkelAvatar>& avatar : m_Avatars)
        if (avatar) return avatar->printAttachment();
}

void SkelAvatarObject::printAnimation() const {
    XLogger::LogError("animName:" + m_Control->getCurrentAnimationName());
    XLogger::LogError("upperAnimName" + m_Control->getUpperAnimationName());
}

HALCYON_DESCRIBE(SkelAvatarObject) {
    using Self = SkelAvatarObject;
    type.Constructor<>()
        .Property("EventOnSkelEventEnter", &Self::EventOnSkelEventEnter)
        .Method("GetDirSkeleton", &Self::GetDirSkeleton)
        .Method("clearAttachment", &Self::clearAttachment)
        .Method("changeRenderQueue", &Self::changeRenderQueue)
        .Method("revertRenderQueue", &Self::revertRenderQueue)
        .Method("printAllAttachment", &Self::printAllAttachment)
        .Method("printAnimation", &Self::printAnimation);
    // Scripts call these; a doll neither repacks by itself nor has afterimages.
    for (const char* name : {"repack", "playGhostMotion", "stopGhostMotion", "setGhostMesh"})
        type.Extension(name, [](Self&) {});
}

}  // namespace halcyon
