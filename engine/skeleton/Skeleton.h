#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/skeleton/SkeletonAsset.h"

namespace halcyon {

/// All that animations blend, in the order of the asset's bones and slots.
struct Pose {
    std::vector<Placement> bones;
    std::vector<Color> colors;
    float aimWeight = 0;

    void BlendToward(const Pose& other, float t);
};

/// One figure: its pose, its skin, and what each slot shows. What is set here is its rest: animations lie
/// over it, and it shows again where they key nothing. Numbers out of range do nothing.
class Skeleton : public Counted {
    HALCYON_CLASS(Skeleton, Counted)
public:
    /// In the setup pose. Without an asset it has no bones.
    explicit Skeleton(Ptr<SkeletonAsset> asset = nullptr);

    const Ptr<SkeletonAsset>& GetAsset() const { return m_Asset; }

    // -1 mirrors it.
    float GetScaleX() const { return m_Scale.x; }
    float GetScaleY() const { return m_Scale.y; }
    void SetScaleX(float x) { SetScale({x, m_Scale.y}); }
    void SetScaleY(float y) { SetScale({m_Scale.x, y}); }

    // ---- Bones ----

    int FindBone(std::string_view name) const { return m_Asset->FindBone(name); }
    Vector2 GetBonePosition(int bone) const;           ///< in its parent
    void SetBonePosition(int bone, Vector2 position);  ///< stays until an animation keys it
    /// From each bone to the skeleton, aimed and scaled; in skeleton units.
    std::span<const Affine> GetBonePlaces() const;

    // ---- Slots and skins ----

    int FindSlot(std::string_view name) const { return m_Asset->FindSlot(name); }
    int GetSlotCount() const { return int(m_Slots.size()); }
    Attachment* GetAttachment(int slot) const;  ///< the one that it shows
    void SetAttachment(int slot, Ptr<Attachment> attachment);
    /// In the skin, else in the asset's default skin.
    Attachment* FindAttachment(int slot, std::string_view name) const;

    const Ptr<Skin>& GetSkin() const { return m_Skin; }  ///< none at first
    /// Slots take its attachments of the same names; where it lacks one they keep theirs, and hidden slots
    /// stay hidden. Of an asset's own skin a copy is installed.
    void SetSkin(Ptr<Skin> skin);
    void SetSkinNamed(std::string_view name);  ///< an Error for an unknown one

    /// Forgets the bone positions and attachments that were set.
    void SetToSetupPose();

    // ---- For tracks and meshing ----

    const Pose& GetPose() const { return m_Pose; }
    /// Starts a new pose from the rest.
    Pose& BeginPose();
    /// Lays what the clip keys over a pose.
    void ApplyKeys(const SkeletonAsset::Binding& binding, float time, Pose& pose);
    void ApplyAttachments(const SkeletonAsset::Binding& binding, float time);
    /// Shows what was keyed last; slots that nothing keys any more show their rest again.
    void EndPose();
    /// Moves on with every change.
    std::uint32_t GetRevision() const { return m_Revision; }
    /// Moves on when a slot may show another attachment.
    std::uint32_t GetLookRevision() const { return m_LookRevision; }

private:
    struct Slot {
        Ptr<Attachment> rest, shown;
        bool isHidden = false;       // on purpose, not for want of a skin
        Attachment* next = nullptr;  // to be shown when the pose is made
    };

    void SetScale(Vector2 scale);
    void LookChanged() { ++m_Revision, ++m_LookRevision; }
    void PlaceBones(std::size_t first, float aimTurn) const;
    std::string_view NameInSkin(int slot, const Attachment& attachment) const;

    Ptr<SkeletonAsset> m_Asset;
    Ptr<Skin> m_Skin;
    Vector2 m_Scale{1, 1};
    std::map<std::size_t, Vector2> m_SetPositions;  // of bones, until an animation keys them
    Pose m_Pose;
    std::vector<Slot> m_Slots;
    std::uint32_t m_Revision = 1, m_LookRevision = 1;

    mutable std::vector<Affine> m_Places;
    mutable std::uint32_t m_PlacedRevision = 0;
};

}  // namespace halcyon
