/*
 * Plays a trap's effect according to its latest status. The status and the effect may arrive in
 * either order: setTrapData starts the load and stores the status, ChangeStatus updates it, and
 * both ChangeStatus and OnEffectLoaded lead to ShowStatus, which does nothing until the effect's
 * TrapFx can be found. So the phase that is current when the effect comes is the one played, and
 * those before it are skipped.
 */
#include "game/play/presentation/TrapDisplayComponent.h"

#include <utility>

#include "api/client/scene_aoi.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/play/fx/TrapFx.h"
#include "game/play/fx/XEffect.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

void TrapDisplayComponent::setTrapData(const api::scene::AOITrapSummary& summary) {
    if (IsRelease()) return;
    ReleaseEffect();
    m_Row = GetTable<SkillAddShowCTable>().getByID(summary.add_show_id());
    if (m_Row) CreateEffect("Effect/TrapEffect/", {this, &TrapDisplayComponent::OnEffectLoaded});
    ChangeStatus(TrapStatus(summary.status()));
}

void TrapDisplayComponent::ChangeStatus(TrapStatus status) {
    if (IsRelease() || IsLingering()) return;  // what goes off ends
    m_Status = status;
    if (IsGoingOff() && GetEffect()) Linger();
    ShowStatus();
}

Ref<TrapFx> TrapDisplayComponent::GetLooks() const {
    return GetEffect() ? GetEffect()->GetComponent<TrapFx>() : nullptr;
}

void TrapDisplayComponent::OnEffectLoaded() {
    const Ref<TrapFx> looks = GetLooks();
    if (!looks) {
        XLogger::LogError("TrapFx component is missing!!!");
        // A lingering trap is ended by the timer that ShowStatus sets, and that needs the looks;
        // without them it has to end here, or it would linger on.
        return IsLingering() ? End() : ReleaseEffect();
    }
    looks->HideAll();
    ShowStatus();
}

void TrapDisplayComponent::ShowStatus() {
    // The timer belongs to the phase before. A trap triggered while it still appears would
    // otherwise get OnAppeared in the middle of Spring, and go over to Wait.
    m_PhaseEnd.Cancel();
    const Ref<TrapFx> looks = GetLooks();
    if (!looks) return;
    if (m_Status == TrapStatus::Idle) {
        m_PhaseEnd = CallLater(looks->startDuration, {this, &TrapDisplayComponent::OnAppeared});
        m_Sound.Play(GetEntity(), m_Row->audioContinuou);
        looks->Appear();
    } else if (m_Status == TrapStatus::Triggered) {
        looks->Spring();
    } else if (IsGoingOff()) {
        m_PhaseEnd = CallLater(looks->endDuration, {this, &TrapDisplayComponent::End});
        PlaySound(m_Row->audioSingle);
        looks->GoOff();
    }
}

void TrapDisplayComponent::OnAppeared() {
    if (const Ref<TrapFx> looks = GetLooks()) looks->Wait();
}

HALCYON_DESCRIBE(TrapDisplayComponent) {
    type.Constructor<GameEntity&>()
        .Constant("StartAnimationName", TrapFx::StartAnimationName)
        .Constant("IdleAnimationName", TrapFx::IdleAnimationName)
        .Constant("TriggerAnimationName", TrapFx::TriggerAnimationName)
        .Constant("EndAnimationName", TrapFx::EndAnimationName)
        .Method("setTrapData", &TrapDisplayComponent::setTrapData)
        .Method("ChangeStatus", &TrapDisplayComponent::ChangeStatus);
}

}  // namespace halcyon
