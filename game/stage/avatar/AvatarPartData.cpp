/*
 * Looks sprites up by name through an index, built from the sprite list on the first look-up and
 * kept from then on.
 */
#include "game/stage/avatar/AvatarPartData.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

Ptr<Sprite> AvatarPartData::getSpriteByName(std::string_view attachmentName) {
    // Null entries are skipped. Once the index holds something, later changes to the list go
    // unseen.
    if (m_ByName.empty())
        for (const Ptr<Sprite>& sprite : attachmentSpList)
            if (sprite && !m_ByName.emplace(sprite->GetName(), sprite).second)
                throw Error(GetName() + " has two sprites named " + sprite->GetName());
    const auto found = m_ByName.find(attachmentName);
    return found == m_ByName.end() ? nullptr : found->second;
}

HALCYON_DESCRIBE(AvatarPartData) {
    type.Setting("attachmentSpList", &AvatarPartData::attachmentSpList)
        .Method("getSpriteByName", &AvatarPartData::getSpriteByName)
        .Method("HasAttachment", &AvatarPartData::HasAttachment);
}

}  // namespace halcyon
