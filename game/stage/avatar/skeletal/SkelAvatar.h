#pragma once

#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/objectpool/PoolLease.h"
#include "game/stage/avatar/FacingDir.h"
#include "game/stage/avatar/skeletal/AvatarAttachment.h"

namespace halcyon {

/// One loaded model with a live skeleton, until `release` gives it back to its pool as new.
class SkelAvatar : public Counted {
    HALCYON_CLASS(SkelAvatar, Counted)
public:
    explicit SkelAvatar(Ref<SceneObject> model = nullptr) { setGameObject(model); }
    void setGameObject(Ref<SceneObject> model);
    void release();

    // All are nothing once the model has gone, or serves somebody else.
    Ref<SceneObject> getModel() const { return m_Model.Get(); }
    Ref<SkeletonRenderer> getSkelAnimation() const { return m_Model ? m_Animation : nullptr; }
    Ref<MeshRenderer> getMeshRenderer() const { return m_Model ? m_Renderer : nullptr; }
    Ptr<Skeleton> getSkeleton() const;
    Ref<Transform> FindChild(std::string_view name) const;

    void SetParent(Ref<Transform> parent, bool worldPositionStays);
    void SetVisible(bool visible);
    void setFacingDir(FacingDir dir);
    void setSortOrder(int order);

    void ChangeSkinPart(AvatarPart part, const Ptr<AvatarPartData>& data) {
        m_Attachments->changeAttachment(part, data);
    }
    void clearAttachment() { m_Attachments->clear(); }
    void printAttachment() const { m_Attachments->printAllAttachment(); }

    /// Packs its images into one texture: now, or when it is next made visible.
    void TryRepack();
    void repack();  ///< if that was asked for, and it is active

private:
    PoolLease m_Model;
    Ref<SkeletonRenderer> m_Animation;
    Ref<MeshRenderer> m_Renderer;
    Ptr<AvatarAttachment> m_Attachments = Make<AvatarAttachment>();
    bool m_RepackDirty = false;

    // As they came with the template.
    SkeletonUpdateMode m_FirstUpdateMode = SkeletonUpdateMode::Full;
    PropertyBlock m_FirstBlock;
};

}  // namespace halcyon
