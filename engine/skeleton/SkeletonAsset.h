#pragma once

#include <list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/skeleton/SkeletonAtlas.h"
#include "engine/skeleton/SkeletonClip.h"
#include "engine/skeleton/Skin.h"

namespace halcyon {

/// What all skeletons of one kind share: bones, slots, skins and animations (see README.md). Bones and slots
/// are known by their numbers; -1 is none.
class SkeletonAsset : public DataAsset {
    HALCYON_CLASS(SkeletonAsset, DataAsset)
public:
    struct Bone : Placement {
        HALCYON_PLAIN(Bone)
        std::string name, parentName;
        int parent = -1;
    };
    struct Slot {
        HALCYON_PLAIN(Slot)
        std::string name, boneName;
        std::string attachment;  ///< of the setup pose; empty: hidden
        int bone = -1;
    };
    /// The numbers of the bones and slots that a clip keys, in its order.
    struct Binding {
        Ptr<SkeletonClip> clip;
        std::vector<int> bones, slots;
    };

    const std::vector<Bone>& GetBones() const { return m_Bones; }  ///< parents before their children
    const std::vector<Slot>& GetSlots() const { return m_Slots; }  ///< from back to front
    const std::vector<Ptr<Skin>>& GetSkins() const { return m_Skins; }
    const std::vector<Ptr<SkeletonAtlas>>& GetAtlases() const { return m_Atlases; }
    const Ptr<Skin>& GetDefaultSkin() const { return m_DefaultSkin; }  ///< the one named "default", if any

    int FindBone(std::string_view name) const;
    int FindSlot(std::string_view name) const;
    Ptr<Skin> FindSkin(std::string_view name) const;
    Ptr<SkeletonClip> FindAnimation(std::string_view name) const;

    int GetAimingBone() const { return m_AimingBone; }
    int GetAimTarget() const { return m_AimTarget; }

    /// Made once for each clip; good as long as this asset is held.
    const Binding& Bind(const Ptr<SkeletonClip>& clip);

    // ---- As they are written ----

    struct Weights {
        std::vector<std::pair<std::string, float>> byBone;
    };
    struct WrittenAttachment : Placement {
        HALCYON_PLAIN(WrittenAttachment)
        std::string slot, name, region;
        Ptr<Sprite> sprite;
        bool isPoint = false;
        Vector2 size;
        std::vector<Vector2> points;
        std::vector<std::uint32_t> triangles;
        std::vector<Weights> weights;
    };
    struct WrittenSkin {
        HALCYON_PLAIN(WrittenSkin)
        std::string name = "default";
        std::vector<WrittenAttachment> attachments;
    };

private:
    // SkeletonReading.cpp: from names to numbers. Whatever does not fit is an Error.
    void OnFieldsLoaded() override;
    int NeedBone(const std::string& name) const;
    int NeedSlot(const std::string& name) const;
    void NeedAttachment(int slot, const std::string& name) const;
    void OrderBones();
    void ReadAim();
    void ReadSkins();
    Ptr<Attachment> ReadAttachment(const WrittenAttachment& written, SkeletonAtlas& look) const;
    AttachmentShape ReadShape(const WrittenAttachment& written) const;
    Affine SetupPlace(int bone) const;
    void CheckAnimation(const SkeletonClip& clip) const;

    std::vector<Bone> m_Bones;
    std::vector<Slot> m_Slots;
    std::vector<WrittenSkin> m_WrittenSkins;
    std::vector<Ptr<Skin>> m_Skins;
    Ptr<Skin> m_DefaultSkin;
    std::vector<Ptr<SkeletonAtlas>> m_Atlases;
    std::vector<Ptr<SkeletonClip>> m_Animations;
    std::string m_AimingBoneName;
    int m_AimingBone = -1, m_AimTarget = -1;
    std::list<Binding> m_Bindings;
};

}  // namespace halcyon
