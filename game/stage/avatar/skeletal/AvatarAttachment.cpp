#include "game/stage/avatar/skeletal/AvatarAttachment.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Hash.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

AttachmentId::AttachmentId(int slotIndex, std::string name)
    : slotIndex(slotIndex),
      name(std::move(name)),
      hashCode(int(std::uint32_t(StableHash(this->name)) + 37u * unsigned(slotIndex))) {
    if (slotIndex < 0) XLogger::LogError("slotIndex must be >= 0.");
}

void AvatarAttachment::changeSkeleton(Skeleton& skeleton) {
    m_Skeleton = &skeleton;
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
        if (std::ranges::find(m_Ids, id) == m_Ids.end())
            m_Ids.push_back(std::move(id));
        else
            Log::Error("请联系美术修改，当前换装不支持多皮肤有重复的attachmentId:" + entry.name);
    }
}

/// In the skin that it wears now, which is another after repacking.
Attachment* AvatarAttachment::Find(const AttachmentId& id) const {
    return m_Skeleton->GetSkin() ? m_Skeleton->GetSkin()->Find(id.slotIndex, id.name) : nullptr;
}

void AvatarAttachment::changeAttachment(AvatarPart part, const Ptr<AvatarPartData>& data) {
    if (m_Ids.empty() || !m_Skeleton->GetAsset()) return;
    std::vector<std::size_t>& worn = m_Worn[part];
    for (const std::size_t place : worn) {
        m_Skeleton->SetAttachment(m_Ids[place].slotIndex, nullptr);
        if (Attachment* attachment = Find(m_Ids[place])) attachment->SetImage(nullptr);
    }
    worn.clear();

    for (std::size_t place = 0; data && place < m_Ids.size(); ++place) {
        const AttachmentId& id = m_Ids[place];
        const Ptr<Sprite> sprite = data->getSpriteByName(id.name);
        Attachment* attachment = sprite ? Find(id) : nullptr;
        if (!attachment) continue;
        attachment->SetImage(ImageOf(sprite));
        worn.push_back(place);
        // The slot's other attachments wait for an animation to call them.
        if (m_Skeleton->GetAsset()->GetSlots()[std::size_t(id.slotIndex)].attachment == id.name)
            m_Skeleton->SetAttachment(id.slotIndex, attachment);
    }
}

Ptr<AttachmentImage> AvatarAttachment::ImageOf(const Ptr<Sprite>& sprite) {
    if (!m_Images) m_Images = Make<SkeletonAtlas>(m_Look ? m_Look : AvatarUtil::GetSourceMaterial());
    return m_Images->ImageOf(sprite);
}

void AvatarAttachment::clear() {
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
        const Attachment* attachment = Find(id);
        if (!attachment) continue;
        if (attachment->GetImage()) XLogger::Log(attachment->GetImage()->GetSprite()->ToString());
        XLogger::LogError(Format("{0}.attachment:{1} type:{2} slotIndex:{3}", ++count, id.name,
                                 *TypeOf<AttachmentKind>().FindNameOf(int(attachment->GetKind())),
                                 id.slotIndex));
    }
}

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

HALCYON_DESCRIBE(AvatarAttachment) {
    type.Constructor<>()
        .Method("changeSkeleton", &AvatarAttachment::changeSkeleton)
        .Method("changeAttachment", &AvatarAttachment::changeAttachment)
        .Method("clear", &AvatarAttachment::clear)
        .Method("printAllAttachment", &AvatarAttachment::printAllAttachment);
}

}  // namespace halcyon
