/*
 * Hangs an effect on a caster, at once or after a delay. playEffect stores what is wanted and
 * either calls Create directly or leaves it to a timed call, with a second call listening for
 * On_Leave_Scene. Whichever comes first, StopWaiting drops both, so one request yields at most one
 * effect. release ends a wait as well as an effect already shown.
 */
#include "game/play/battle/StageDelayEffect.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

void StageDelayEffect::playEffect(std::string effectPath, int delayMilliseconds, GameEntity& caster,
                                  bool autoDestroy, std::optional<Vector3> direction) {
    StopWaiting();
    m_EffectPath = std::move(effectPath);
    m_Caster = &caster;
    m_AutoDestroy = autoDestroy;
    m_Direction = direction;
    // By now an earlier wait is over, so a call for a hidden caster still cancels the effect that
    // was pending.
    if (const DisplayComponent* display = caster.Get<DisplayComponent>(); !display || !display->IsShow())
        return;
    if (delayMilliseconds < 1) return Create();
    CallLater(float(delayMilliseconds) / 1000, {this, &StageDelayEffect::Create});
    Listen(GlobalEventDefine::On_Leave_Scene, {this, &StageDelayEffect::StopWaiting});
}

void StageDelayEffect::Create() {
    StopWaiting();
    GameEntity* caster = m_Caster.Get();
    // The caster may have been released, or its effects turned off, during the wait.
    if (!caster || caster->IsRelease() || !ShowsEffectsOf(caster)) return;
    DisplayComponent* display = caster->Get<DisplayComponent>();
    m_Effect = CreateEffectOf(caster, m_EffectPath, m_AutoDestroy);
    m_Effect->hangEffect(display);
    if (m_Direction) m_Effect->SetDirection(*m_Direction);
    if (caster->GetEntityType() == GameEntityType::FightPetEntity)
        m_Effect->SetScale(Vector3(1, 1, 1) * display->GetActorScale());
}

void StageDelayEffect::StopWaiting(const Value&) {
    const Ptr<StageDelayEffect> self = this;  // its calls may be its last holders
    StopCalls();
}

void StageDelayEffect::release() {
    StopWaiting();
    // Emptied before the call, so a second release finds nothing to release.
    if (const Ptr<XEffect> effect = std::exchange(m_Effect, nullptr)) effect->Release();
}

HALCYON_DESCRIBE(StageDelayEffect) {
    type.Constructor<>()
        .Method("playEffect", &StageDelayEffect::playEffect, nullptr)
        .Method("release", &StageDelayEffect::release);
}

}  // namespace halcyon
