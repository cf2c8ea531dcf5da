#pragma once

#include "engine/skeleton/SkeletonRenderer.h"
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

}  // namespace halcyon
