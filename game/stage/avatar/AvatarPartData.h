#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/asset/DataAsset.h"
#include "engine/render/Sprite.h"

namespace halcyon {

/// One skin of one part of a character: sprites that are named like the attachments which they fill.
class AvatarPartData : public DataAsset {
    HALCYON_CLASS(AvatarPartData, DataAsset)
public:
    /// The first look-up is an Error when two sprites share a name.
    Ptr<Sprite> getSpriteByName(std::string_view attachmentName);
    bool HasAttachment(std::string_view attachmentName) { return bool(getSpriteByName(attachmentName)); }

    std::vector<Ptr<Sprite>> attachmentSpList;

private:
    std::map<std::string, Ptr<Sprite>, std::less<>> m_ByName;
};

}  // namespace halcyon
