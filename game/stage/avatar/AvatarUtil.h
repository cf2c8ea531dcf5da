#pragma once

#include <string>

#include "engine/object/Ptr.h"
#include "game/stage/avatar/FacingDir.h"

namespace halcyon {

class AvatarPartData;
class Material;
class Skeleton;
class Skin;

class AvatarUtil {
    HALCYON_PLAIN(AvatarUtil)

    // The properties of materials through which figures change their colours.
    static const int ALPHA_ID, COLOR_ID, ADDCOLOR_ID, BLENDAMOUNT_ID, BLENDTEX_ID;

    // ---- Facings. A direction is one on the screen; a number without one is logged and gives zero. ----

    static FacingDir Direction2FacingDir(Vector2 direction);
    /// Right or Left.
    static FacingDir Direction2FacingDir1(Vector2 direction) {
        return direction.x > 0 ? FacingDir::Right : FacingDir::Left;
    }
    static bool NeedChangeDir(Vector2 direction) { return direction.x != 0; }
    static Vector3 FacingDir2WorldDir(FacingDir dir);
    static float GetFacingDirRotation(FacingDir dir);
    static bool IsSkelModelNeedMirror(FacingDir dir);
    static float GetMirrorScale(FacingDir dir) { return IsSkelModelNeedMirror(dir) ? -1.0f : 1.0f; }
    static std::string GetFacingDirKeyword(FacingDir dir);

    // ---- Skins; AvatarAttachment dresses them ----

    /// Nothing for an id below 1, and for what is missing, which is logged. All facings share their parts.
    static Ptr<AvatarPartData> getAvatarPartData(int resId, FacingDir dir = FacingDir::Right);
    static Ptr<Material> GetSourceMaterial();  ///< what the materials of parts are copies of

    static void clearAllAttachment(Skeleton& skeleton);
    static void RepackSkin(Skeleton& skeleton);  ///< into one texture, which makes it one draw
    static void printAllAttachment(const Skin& skin);
};

}  // namespace halcyon
