/*
 * Dresses a skeleton by swapping the images of its attachments for the sprites of avatar parts.
 * `changeSkeleton` comes first: it builds one merged skin and lists the attachment ids in it.
 * `changeAttachment` then matches those ids by name against a part's sprites, and remembers per
 * part which ids got one, so that the next change can hide them. Ids are kept instead of pointers,
 * because the worn skin can be replaced and each lookup must go to the present one.
 */
#include "game/stage/avatar/skeletal/AvatarAttachment.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Hash.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {
namespace {

/// In the skin that the skeleton wears now, which is another after repacking.
Attachment* Find(const Skeleton& skeleton, const AttachmentId& id) {
    return skeleton.GetSkin() ? skeleton.GetSkin()->Find(id.slotIndex, id.name) : nullptr;
}

// Emptying the slot alone is not enough: an animation that calls the attachment again would bring
// the old sprite back, so the image goes too.
void Hide(Skeleton& skeleton, const std::vector<AttachmentId>& ids) {
    for (const AttachmentId& id : ids) {
        skeleton.SetAttachment(id.slotIndex, nullptr);
        if (Attachment* attachment = Find(skeleton, id)) attachment->SetImage(nullptr);
    }
}

/// Shows the sprites of a part in the attachments of their names, and answers which have got one.
std::vector<AttachmentId> Dress(Skeleton& skeleton, AvatarPartData& data,
                                const std::vector<AttachmentId>& ids, SkeletonAtlas& images) {
    std::vector<AttachmentId> worn;
    for (const AttachmentId& id : ids) {
        const Ptr<Sprite> sprite = data.getSpriteByName(id.name);
        Attachment* attachment = sprite ? Find(skeleton, id) : nullptr;
        // The slot count is checked before the asset's slot list is indexed below. An id that is
        // skipped here keeps the image it had.
        if (!attachment || id.slotIndex >= skeleton.GetSlotCount()) continue;
        attachment->SetImage(images.ImageOf(sprite));
        // Recorded even if the slot does not show it now, so that `Hide` later strips its image as
        // well.
        worn.push_back(id);
        // The slot's other attachments wait for an animation to call them.
        if (skeleton.GetAsset()->GetSlots()[std::size_t(id.slotIndex)].attachment == id.name)
            skeleton.SetAttachment(id.slotIndex, attachment);
    }
    return worn;
}

}  // namespace

// The hash reads `this->name`, as the parameter has been moved from by then; this needs `name`
// declared before `hashCode`. The same name in slots 1 and 2 gives codes 37 apart, and unsigned
// arithmetic wraps on overflow.
AttachmentId::AttachmentId(int slotIndex, std::string name)
    : slotIndex(slotIndex),
      name(std::move(name)),
      hashCode(int(std::uint32_t(StableHash(this->name)) + 37u * unsigned(slotIndex))) {
    if (slotIndex < 0) XLogger::LogError("slotIndex must be >= 0.");
}

void AvatarAttachment::changeSkeleton(Skeleton& skeleton) {
    m_Skeleton = &skeleton;
    // These ids belong to the previous skeleton, so they are forgotten without hiding anything on
    // the new one.
    m_Worn.clear();
    initAllAttachment();
}

void AvatarAttachment::initAllAttachment() {
    const Ptr<Skin> merged = Make<Skin>("newSkin");
    for (const Ptr<Skin>& skin : m_Skeleton->GetAsset()->GetSkins())
        merged->AddCopies(*skin);
    m_Skeleton->SetSkin(merged);

    m_Ids.clear();
    for (const Skin::Entry& entry : merged->GetEntries()) {
        AttachmentId id(entry.slot, entry.name);
        // An id with an equal hash code is reported and left out, so `Dress` handles it once.
        if (std::ranges::find(m_Ids, id) == m_Ids.end())
            m_Ids.push_back(std::move(id));
        else
            Log::Error("请联系美术修改，当前换装不支持多皮肤有重复的attachmentId:" + entry.name);
    }
}

void AvatarAttachment::changeAttachment(AvatarPart part, const Ptr<AvatarPartData>& data) {
    if (m_Ids.empty() || !m_Skeleton->GetAsset()) return;
    std::vector<AttachmentId>& worn = m_Worn[part];
    // Hiding must come before dressing: the new sprites often go into the same attachments and
    // would be blanked otherwise. Null `data` therefore just takes the part off.
    Hide(*m_Skeleton, worn);
    worn.clear();
    if (!data) return;
    if (!m_Images) m_Images = Make<SkeletonAtlas>(m_Look ? m_Look : AvatarUtil::GetSourceMaterial());
    worn = Dress(*m_Skeleton, *data, m_Ids, *m_Images);
}

void AvatarAttachment::clear() {
    // `m_Worn` gets entries only past the guard in `changeAttachment`, so a map that is not empty
    // means that `m_Skeleton` is set.
    if (!m_Worn.empty()) {
        m_Ids.clear();
        m_Worn.clear();
        AvatarUtil::clearAllAttachment(*m_Skeleton);
    }
    m_Images = nullptr;
}

void AvatarAttachment::printAllAttachment() const {
    int count = 0;
    for (const AttachmentId& id : m_Ids) {
        const Attachment* attachment = Find(*m_Skeleton, id);
        if (!attachment) continue;
        if (attachment->GetImage()) XLogger::Log(attachment->GetImage()->GetSprite()->ToString());
        XLogger::LogError(Format("{0}.attachment:{1} type:{2} slotIndex:{3}", ++count, id.name,
                                 *TypeOf<AttachmentKind>().FindNameOf(int(attachment->GetKind())),
                                 id.slotIndex));
    }
}

// Read-only for scripts, since `hashCode` is worked out once in the constructor and would not
// follow a changed name.
HALCYON_DESCRIBE(AttachmentId) {
    type.Constructor<int, std::string>()
        .ReadOnly("slotIndex", &AttachmentId::slotIndex)
        .ReadOnly("name", &AttachmentId::name)
        .ReadOnly("hashCode", &AttachmentId::hashCode);
}

HALCYON_DESCRIBE(AttachmentIdComparer) {
    DescribeSingleton(type)
        .Method("Equals", &AttachmentIdComparer::Equals)
        .Method("GetHashCode", &AttachmentIdComparer::GetHashCode);
}

/// For scripts that dress a skeleton by themselves.
HALCYON_EXTEND(AvatarUtil) {
    using Ids = std::vector<AttachmentId>;
    type.Method("clearAttachment", &Hide)
        .Method("changeAttachment", [](Skeleton& skeleton, const Ptr<AvatarPartData>& data, const Ids& ids,
                                       const Ptr<SkeletonAtlas>& images, Ids& worn) {
            const auto atlas = images ? images : Make<SkeletonAtlas>(AvatarUtil::GetSourceMaterial());
            // Nothing is hidden here, and `worn` is overwritten: a script that wants the old
            // images gone passes the old list to `clearAttachment` first.
            worn = data && skeleton.GetAsset() ? Dress(skeleton, *data, ids, *atlas) : Ids();
        });
}

HALCYON_DESCRIBE(AvatarAttachment) {
    type.Constructor<>()
        .Method("changeSkeleton", &AvatarAttachment::changeSkeleton)
        .Method("changeAttachment", &AvatarAttachment::changeAttachment)
        .Method("clear", &AvatarAttachment::clear)
        .Method("printAllAttachment", &AvatarAttachment::printAllAttachment);
}

}  // namespace halcyon
