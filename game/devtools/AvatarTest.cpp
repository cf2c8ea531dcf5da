#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "game/stage/avatar/skeletal/AvatarAttachment.h"

namespace halcyon {

/// Tries parts and an animation on the skeleton below it, without tables or an actor.
class AvatarTest : public Component {
    HALCYON_CLASS(AvatarTest, Component)
public:
    Ref<SkeletonRenderer> getSkelAnimation();
    void updateAvatar();  ///< a fresh skeleton with head, hair and eyes
    void clearAllAttachment();
    void PlayAnim();

    Ptr<AvatarPartData> headPartData, hairPartData, bodyPartData, eyePartData;
    Ptr<SkeletonClip> m_CurrentAnim;

private:
    bool Renew();

    Ref<SkeletonRenderer> m_Animation;
    Ptr<AvatarAttachment> m_Attachments = Make<AvatarAttachment>();
};

Ref<SkeletonRenderer> AvatarTest::getSkelAnimation() {
    if (!m_Animation) m_Animation = GetComponentInChildren<SkeletonRenderer>();
    return m_Animation;
}

/// False without a skeleton.
bool AvatarTest::Renew() {
    if (!getSkelAnimation() || !m_Animation->HasData()) return false;
    m_Animation->Rebuild();
    m_Attachments->changeSkeleton(*m_Animation->GetSkeleton());
    return true;
}

void AvatarTest::updateAvatar() {
    if (!Renew()) return;
    m_Attachments->changeAttachment(AvatarPart::Head, headPartData);
    m_Attachments->changeAttachment(AvatarPart::Hair, hairPartData);
    m_Attachments->changeAttachment(AvatarPart::Eye, eyePartData);
}

void AvatarTest::clearAllAttachment() {
    if (Renew()) AvatarUtil::clearAllAttachment(*m_Animation->GetSkeleton());
}

void AvatarTest::PlayAnim() {
    if (const Ref<SkeletonRenderer> animation = GetTransform()->GetChild(0)->GetComponent<SkeletonRenderer>())
        animation->GetTracks()->SetAnimation(1, m_CurrentAnim, true);
}

HALCYON_DESCRIBE(AvatarTest) {
    using Self = AvatarTest;
    type.Setting("headPartData", &Self::headPartData)
        .Setting("hairPartData", &Self::hairPartData)
        .Setting("bodyPartData", &Self::bodyPartData)
        .Setting("eyePartData", &Self::eyePartData)
        .Setting("m_CurrentAnim", &Self::m_CurrentAnim)
        .Method("getSkelAnimation", &Self::getSkelAnimation)
        .Method("updateAvatar", &Self::updateAvatar)
        .Method("clearAllAttachment", &Self::clearAllAttachment)
        .Method("PlayAnim", &Self::PlayAnim);
}

}  // namespace halcyon
