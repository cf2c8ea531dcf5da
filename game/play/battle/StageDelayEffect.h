#pragma once

#include <optional>
#include <string>

#include "game/play/entity/GameEntity.h"
#include "game/play/fx/XEffect.h"

namespace halcyon {

/// An effect on a caster that may begin a little later. While it waits it needs no holder; leaving
/// the scene ends the wait.
class StageDelayEffect final : public Counted, CallOwner {
    HALCYON_CLASS(StageDelayEffect, Counted)
public:
    /// A caster that is hidden now gets none, also when it is shown by then.
    void playEffect(std::string effectPath, int delayMilliseconds, GameEntity& caster, bool autoDestroy,
                    std::optional<Vector3> direction);
    void release();

private:
    void StopWaiting(const Value& = {});
    void Create();

    std::string m_EffectPath;
    Ref<GameEntity> m_Caster;
    std::optional<Vector3> m_Direction;
    bool m_AutoDestroy = false;
    Ptr<XEffect> m_Effect;
};

}  // namespace halcyon
