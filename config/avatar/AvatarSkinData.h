#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/object/Type.h"

namespace halcyon {

/// In the order in which a character is dressed. Max is how many there are.
HALCYON_ENUM(AvatarPart, Body, Head, Hair, Eye, Mouth, Coat, Arm, Pants, Boots, Weapon, HairDecorate,
             EyeDecorate, MouseDecorate, BackDecorate, Max)

HALCYON_ENUM(RoleSexDefine, boy = 1, girl)

/// The skin of each part of a character; 0 is none.
class BaseSkinData : public Counted {
    HALCYON_CLASS(BaseSkinData, Counted)
public:
    int GetPartId(AvatarPart part) const;
    void SetPartId(AvatarPart part, int id) { m_Parts[int(part)] = id; }
    bool HasPart(AvatarPart part) const { return GetPartId(part) != 0; }
    void Clear() { m_Parts.Clear(); }  ///< the parts only

    /// "Sex-1|12|7": the same text for the same look.
    std::string ToData() const;
    /// Takes over "1|2-15|9-301": the sex, then parts with their skins.
    void SetData(std::string_view data);
    /// The sex and the parts that this one has; the target keeps its others.
    void CopyTo(BaseSkinData& target) const;

    int sex = int(RoleSexDefine::boy);

private:
    OrderedMap<int, int> m_Parts;
};

/// A player's.
class AvatarSkinData final : public BaseSkinData {
    HALCYON_CLASS(AvatarSkinData, BaseSkinData)
public:
    int jobId = -1;

private:
    // Scripts know each part as a property.
    template <AvatarPart Part>
    int Get() const {
        return GetPartId(Part);
    }
    template <AvatarPart Part>
    void Set(int id) {
        SetPartId(Part, id);
    }
};

}  // namespace halcyon
