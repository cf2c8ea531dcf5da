#pragma once

#include <optional>
#include <vector>

#include "config/table/CellList.h"
#include "game/play/Forward.h"

namespace halcyon {

class Tween;
struct SkillMainShowCVO;

/// Zooms the camera in for a skill, holds, and zooms out again.
class CloseUpEffect final : public Counted {
    HALCYON_CLASS(CloseUpEffect, Counted)
public:
    /// The size, then the seconds of the three phases. Any other list does nothing.
    void CloseUpCamera(const std::vector<float>& parameters);
    void Finish();  ///< at once

private:
    Ref<Tween> m_Running;
};

/// What makes the own player's skills feel strong.
class BattleEffect {
    HALCYON_PLAIN(BattleEffect)

    static void ShakeScreen(std::optional<IdCount> shake);
    static void ShakeScreen(int shakeId, int milliseconds);  ///< "DataAsset/CameraShake/ID.asset"
    static void CloseUpCamera(const std::vector<float>& parameters);
    static void PlayUIEffect(const SkillMainShowCVO& row);
    static void StopDrakMask();
    static void Clear();  ///< ends the close-up and all that is on the screen

    // Scripts call these two; no display has ghosts to show.
    static bool PlayGhostMotion(bool isWanted, EntityId) { return isWanted; }
    static void StopGhostMotion(EntityId) {}
};

}  // namespace halcyon
