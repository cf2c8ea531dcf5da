#pragma once

#include <vector>

#include "engine/asset/Curve.h"
#include "engine/asset/DataAsset.h"
#include "game/play/battle/BattleMessages.h"
#include "game/play/battle/bullets/HomingBullets.h"

namespace halcyon {

/// How far homing bullets swing aside, over their way from 0 to 1.
class BulletCurveData final : public DataAsset {
    HALCYON_CLASS(BulletCurveData, DataAsset)
public:
    std::vector<Curve> BulletCurve;
};

/// Shows what the server announces of a skill, as its add-show row says: a bullet, which goes to the
/// BulletManager, or a warning on the ground. Nothing shows of a caster who is hidden, or whose effects are.
/// A missing row and a number that is not finite are Errors.
class BulletFactory {
    HALCYON_PLAIN(BulletFactory)

    static void Init();

    static Ptr<XBullet> CreateBulletByBulltNotify(const api::scene::CreateBulletNotify& notify);
    static Ptr<XBullet> CreateBulletByAddShowNotify(const api::scene::SkillAddShowNotify& notify);
    /// The points are the server's; `scale` is for warnings.
    static Ptr<XBullet> createBullet(std::uint64_t bulletId, int addShowId, EntityId casterId, float startX,
                                     float startY, EntityId targetId, float targetX, float targetY,
                                     float speed, Vector3 scale, std::uint64_t buffId);

    /// It stays with the caller.
    static Ptr<ElementBullet> CreateElementBullet(GameEntity& caster, Vector3 bornOffset,
                                                  const std::string& effectName,
                                                  const std::string& disappearName);
    static float EvaluateBulletCurve(int index, float percent);  ///< 0 without such a curve
};

}  // namespace halcyon
