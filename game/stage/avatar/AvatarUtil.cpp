/*
 * Turns screen directions into facings, answers questions about a facing from the Facing table,
 * and loads, strips and repacks the skins of skeletons. The facing functions hold no state. A skin
 * part goes from its id through the config table to an asset path and then to the loaded asset.
 * The material ids defined here are shared by the code that paints figures and mounts.
 */
#include "game/stage/avatar/AvatarUtil.h"

#include <algorithm>
#include <cmath>

#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/MediaTables.h"
#include "engine/core/Format.h"
#include "engine/core/Intern.h"
#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/Skeleton.h"
#include "framework/log/XLogger.h"
#include "game/stage/avatar/AvatarPartData.h"

namespace halcyon {

// These are filled in while the program starts, so initialisers of statics in other source files
// must not count on them.
const int AvatarUtil::ALPHA_ID = PropertyId("_Alpha");
const int AvatarUtil::COLOR_ID = PropertyId("_Color");
const int AvatarUtil::ADDCOLOR_ID = PropertyId("_AddColor");
const int AvatarUtil::BLENDAMOUNT_ID = PropertyId("_BlendAmount");
const int AvatarUtil::BLENDTEX_ID = PropertyId("_BlendTex");

// ---- Facings ----

static std::string NameOf(FacingDir dir) {
    // A number that has no name is printed as the number itself, so the log still shows what came
    // in.
    const std::string* name = TypeOf<FacingDir>().FindNameOf(int(dir));
    return name ? *name : Text::From(int(dir));
}

static Facing FacingOrZero(FacingDir dir) {
    if (const Facing* facing = Facing::Of(dir)) return *facing;
    XLogger::LogError("wrong direction：" + NameOf(dir));
    return {};
}

// Measures the angle clockwise from up and picks the first sector that ends beyond it. For (-1, 0)
// the angle from up is 90, the negative x makes it 270, and the first end above that is 285, which
// is Left.
FacingDir AvatarUtil::Direction2FacingDir(Vector2 direction) {
    constexpr float kDegreesPerRadian = 57.29578f;
    const float length = direction.Length();
    // A direction of almost no length counts as up, which avoids a division by zero. The clamp
    // keeps rounding from pushing the cosine past 1, where acos has no result.
    const float fromUp =
        length < 1e-15f ? 0 : std::acos(std::clamp(direction.y / length, -1.0f, 1.0f)) * kDegreesPerRadian;
    const float clockwise = direction.x < 0 ? 360 - fromUp : fromUp;
    // This relies on the sector ends rising from row to row.
    for (int dir = 0; dir < Facing::kCount; ++dir)
        if (clockwise < Facing::Of(FacingDir(dir))->sectorEnd) return FacingDir(dir);
    // From 345 degrees on no sector end is greater. That is the part of Up's sector that lies left
    // of the vertical.
    return FacingDir::Up;
}

Vector3 AvatarUtil::FacingDir2WorldDir(FacingDir dir) {
    return FacingOrZero(dir).direction;
}

float AvatarUtil::GetFacingDirRotation(FacingDir dir) {
    return FacingOrZero(dir).rotation;
}

bool AvatarUtil::IsSkelModelNeedMirror(FacingDir dir) {
    const Facing* facing = Facing::Of(dir);
    // A number that is no facing is not logged here and counts as unmirrored, so GetMirrorScale
    // gives 1 for it.
    return facing && facing->isMirrored;
}

std::string AvatarUtil::GetFacingDirKeyword(FacingDir dir) {
    const Facing* facing = Facing::Of(dir);
    return facing ? facing->keyword : "Undefined";
}

// ---- Skins ----

Ptr<AvatarPartData> AvatarUtil::getAvatarPartData(int resId, FacingDir dir) {
    // The facing plays no part in the choice of asset; it appears only in the log message.
    if (resId <= 0) return nullptr;
    if (const SkinSourceListCVO* row = GetTable<SkinSourceListCTable>().getByID(resId))
        return ResFacade::LoadDataAssetByPath(Intern({row->PartResPath, ".asset"})).As<AvatarPartData>();
    XLogger::LogError(Format("皮肤数据不存在：[shortSkinId] = {0}  [FacingDir] = {1}", resId, NameOf(dir)));
    return nullptr;
}

Ptr<Material> AvatarUtil::GetSourceMaterial() {
    return ResFacade::LoadMaterialByPath("Misc/playerMaterial.mat");
}

// Empties the slots first, then takes the images out of the attachments in the current skin.
// Without a skin only the slots are emptied.
void AvatarUtil::clearAllAttachment(Skeleton& skeleton) {
    for (int slot = 0; slot < skeleton.GetSlotCount(); ++slot)
        skeleton.SetAttachment(slot, nullptr);
    if (!skeleton.GetSkin()) return;
    for (const Skin::Entry& entry : skeleton.GetSkin()->GetEntries()) {
        // A point has no image to clear, so it is logged and left as it is.
        if (entry.attachment->GetKind() == AttachmentKind::Point)
            XLogger::LogError("no know attachmet type:Point");
        else
            entry.attachment->SetImage(nullptr);
    }
}

// The skeleton then wears the repacked skin in place of its own; without a skin nothing happens.
void AvatarUtil::RepackSkin(Skeleton& skeleton) {
    if (skeleton.GetSkin())
        skeleton.SetSkin(skeleton.GetSkin()->Repack("Repacked skin", GetSourceMaterial()));
}

void AvatarUtil::printAllAttachment(const Skin& skin) {
    std::string line = "attachment:" + skin.GetName() + ",";
    for (const Skin::Entry& entry : skin.GetEntries())
        line += Format("{0}:{1}", entry.slot, entry.name);
    XLogger::LogError(line);
}

HALCYON_DESCRIBE(AvatarUtil) {
    type.Constant("ALPHA_ID", ALPHA_ID)
        .Constant("COLOR_ID", COLOR_ID)
        .Constant("ADDCOLOR_ID", ADDCOLOR_ID)
        .Constant("BLENDAMOUNT_ID", BLENDAMOUNT_ID)
        .Constant("BLENDTEX_ID", BLENDTEX_ID)
        .Method("Direction2FacingDir", &Direction2FacingDir)
        .Method("Direction2FacingDir1", &Direction2FacingDir1)
        .Method("NeedChangeDir", &NeedChangeDir)
        .Method("FacingDir2WorldDir", &FacingDir2WorldDir)
        .Method("GetFacingDirRotation", &GetFacingDirRotation)
        .Method("IsSkelModelNeedMirror", &IsSkelModelNeedMirror)
        .Method("GetFacingDirKeyword", &GetFacingDirKeyword)
        .Method("getAvatarPartData", &getAvatarPartData, FacingDir::Right)
        .Method("clearAllAttachment", &clearAllAttachment)
        .Method("RepackSkin", &RepackSkin)
        .Method("printAllAttachment", &printAllAttachment);
}

}  // namespace halcyon
