/*
 * Keeps the skins of a character in a map from part number to skin id. SetData fills the map from
 * text, ToData condenses it into a text for the whole look, and CopyTo lays one look over another.
 * The descriptions open the same map to scripts, by part number and, for a player, also through
 * named properties.
 */
#include "config/avatar/AvatarSkinData.h"

#include <cstdint>
#include <utility>

#include "config/table/Helper_Parse.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

// A part without an entry and one stored as 0 read the same.
int BaseSkinData::GetPartId(AvatarPart part) const {
    const int* id = m_Parts.Find(int(part));
    return id ? *id : 0;
}

// Goes through the parts in enum order, not in the order they were set, so that order cannot
// change the text. Ids of 0 or less are left out. Part numbers are not written, so this is not the
// format that SetData reads.
std::string BaseSkinData::ToData() const {
    std::string text = "Sex-" + Text::From(sex);
    for (int part = 0; part < int(AvatarPart::Max); ++part)
        if (const int id = GetPartId(AvatarPart(part)); id > 0) text += "|" + Text::From(id);
    return text;
}

// "1|2-15|9-301" gives sex 1, Hair 15 and Weapon 301. Parts that the text does not name keep their
// skins, and an error leaves the pieces before it applied.
void BaseSkinData::SetData(std::string_view data) {
    const auto pieces = Text::Split(data, "|");
    sex = Text::Parse<int>(pieces[0]);
    for (std::size_t i = 1; i < pieces.size(); ++i) {
        const std::size_t dash = pieces[i].find('-');
        // Without a dash this takes the whole piece; the check below must then throw before dash +
        // 1 is used, which would wrap round to 0.
        const std::optional<int> part = Text::TryParse<int>(pieces[i].substr(0, dash));
        if (dash == std::string_view::npos || !part || !std::in_range<std::int16_t>(*part))
            throw Error("\"" + std::string(pieces[i]) + "\" is no part with its skin");
        SetPartId(AvatarPart(*part), Helper_Parse::ToInt(pieces[i].substr(dash + 1)));
    }
}

// A part stored as 0 is copied too and takes off the target's skin there.
void BaseSkinData::CopyTo(BaseSkinData& target) const {
    target.sex = sex;
    for (const auto& [part, id] : m_Parts)
        target.m_Parts[part] = id;
}

HALCYON_DESCRIBE(BaseSkinData) {
    type.Constructor<>()
        .Method("GetPartId", &BaseSkinData::GetPartId)
        .Method("SetPartId", &BaseSkinData::SetPartId)
        .Method("HasPart", &BaseSkinData::HasPart)
        .Method("Clear", &BaseSkinData::Clear)
        .Method("ToData", &BaseSkinData::ToData)
        .Method("SetData", &BaseSkinData::SetData)
        .Method("CopyTo", &BaseSkinData::CopyTo);
}

HALCYON_DESCRIBE(AvatarSkinData) {
    using enum AvatarPart;
    using Skin = AvatarSkinData;
    // Body has no property of its own. Get and Set are templates so that each part has its own
    // pair of functions to register.
    type.Constructor<>()
        .Property("sex", &Skin::sex)
        .Property("jobId", &Skin::jobId)
        .Property("head", &Skin::Get<Head>, &Skin::Set<Head>)
        .Property("hair", &Skin::Get<Hair>, &Skin::Set<Hair>)
        .Property("eye", &Skin::Get<Eye>, &Skin::Set<Eye>)
        .Property("mouth", &Skin::Get<Mouth>, &Skin::Set<Mouth>)
        .Property("coat", &Skin::Get<Coat>, &Skin::Set<Coat>)
        .Property("arm", &Skin::Get<Arm>, &Skin::Set<Arm>)
        .Property("pants", &Skin::Get<Pants>, &Skin::Set<Pants>)
        .Property("boots", &Skin::Get<Boots>, &Skin::Set<Boots>)
        .Property("weapon", &Skin::Get<Weapon>, &Skin::Set<Weapon>)
        .Property("hairDecorate", &Skin::Get<HairDecorate>, &Skin::Set<HairDecorate>)
        .Property("eyeDecorate", &Skin::Get<EyeDecorate>, &Skin::Set<EyeDecorate>)
        .Property("mouseDecorate", &Skin::Get<MouseDecorate>, &Skin::Set<MouseDecorate>)
        .Property("backDecorate", &Skin::Get<BackDecorate>, &Skin::Set<BackDecorate>);
}

}  // namespace halcyon
