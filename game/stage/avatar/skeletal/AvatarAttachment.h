#pragma once

#include <map>
#include <string>
#include <vector>

#include "config/avatar/AvatarSkinData.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonAtlas.h"
#include "framework/modules/TSingleton.h"
#include "game/stage/avatar/AvatarPartData.h"

namespace halcyon {

/// An attachment by its slot and its name. Two with the same hash code are one.
struct AttachmentId {
    HALCYON_PLAIN(AttachmentId)
    AttachmentId() = default;
    AttachmentId(int slotIndex, std::string name);
    bool operator==(const AttachmentId& other) const { return hashCode == other.hashCode; }

    int slotIndex = 0;
    std::string name;
    int hashCode = 0;
};

/// That equality as an object, for scripts.
class AttachmentIdComparer final : public TSingleton<AttachmentIdComparer> {
    HALCYON_CLASS(AttachmentIdComparer, Counted)
public:
    bool Equals(const AttachmentId& a, const AttachmentId& b) const { return a == b; }
    int GetHashCode(const AttachmentId& id) const { return id.hashCode; }
};

/// Dresses one skeleton. It gives it a skin of its own, whose attachments take their images from parts.
class AvatarAttachment : public Counted {
    HALCYON_CLASS(AvatarAttachment, Counted)
public:
    /// Its materials are copies of `look`, or else of that of all heroes.
    explicit AvatarAttachment(Ptr<Material> look = nullptr) : m_Look(std::move(look)) {}

    void changeSkeleton(Skeleton& skeleton);
    /// Hides what the part showed, and shows the sprites of `data`, if any, in attachments of their names.
    void changeAttachment(AvatarPart part, const Ptr<AvatarPartData>& data);
    /// Strips a skeleton that it has dressed, and dresses no more until it is given another.
    void clear();
    void printAllAttachment() const;

private:
    void initAllAttachment();

    Ptr<Material> m_Look;
    Ptr<Skeleton> m_Skeleton;
    std::vector<AttachmentId> m_Ids;
    std::map<AvatarPart, std::vector<AttachmentId>> m_Worn;
    Ptr<SkeletonAtlas> m_Images;  // so that those of one texture are one draw
};

}  // namespace halcyon
