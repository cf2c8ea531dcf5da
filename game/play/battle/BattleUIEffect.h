#pragma once

#include <optional>
#include <string>
#include <utility>

#include "framework/events/CallOwner.h"
#include "framework/objectpool/PoolLease.h"

namespace halcyon {

class Tween;
struct SkillMainShowCVO;

/// What a skill's main show puts on the screen: a cut-in with the player's own model, a dark mask over the
/// world, the skill's name flying up. Cut-in and name are made at their first use and kept. A template that
/// lacks one of its parts is an Error.
class BattleUIEffect final : public Counted, CallOwner {
    HALCYON_CLASS(BattleUIEffect, Counted)
public:
    void playBattleUIEffect(const SkillMainShowCVO& row);
    void stopDrakMask();
    void Stop();  ///< all three

private:
    void PlayCutIn(const std::string& name);
    void PlayDarkMask(float seconds);
    void PlayFlyingName(const std::string& name);

    Ref<SceneObject> m_CutIn, m_FlyingName;
    Vector2 m_ModelPosition;  // in the template
    Ref<Tween> m_CutInShow, m_NameShow;
    PoolLease m_Mask;
    std::optional<std::pair<Vector3, Quaternion>> m_MaskPlacement;  // in the template
};

}  // namespace halcyon
