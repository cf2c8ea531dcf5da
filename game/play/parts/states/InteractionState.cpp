/*
 * Keeps the timing and the effects that the states of an interaction have in common. OnPrepare has
 * to run first: it stores the row and the times that the checks for the end and for the next cycle
 * work from. Up to two effects are held, the current one and the one it replaced.
 */
#include "game/play/parts/states/InteractionState.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeUtil.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/parts/InteractiveData.h"

namespace halcyon {

InteractionState::InteractionState(GameEntity& owner) : Super(owner) {}
InteractionState::~InteractionState() = default;

void InteractionState::OnPrepare() {
    m_Row = nullptr;
    const InteractiveData& data = Need(GetParam().As<InteractiveData>(), "the record of the interaction");
    m_Row = GetTable<DeviceInteractCTable>().getByID(data.interactId);
    // Called just for its check, so that an id without a row fails here and not in the middle of
    // the work.
    GetRow();
    m_StartTime = data.startTime;
    m_EndTime = data.endTime;
    m_LoopEnterTime = TimeUtil::GetServerTms();
    m_IsComplete = false;
}

bool InteractionState::AllowsMoving() const {
    return !m_Row || m_Row->CanMove;
}

bool InteractionState::IsOver(std::uint64_t early) const {
    // With an end of 10000 and 300 early, this is true from 9700 on.
    return m_EndTime != 0 && TimeUtil::GetServerTms() + early >= m_EndTime;
}

bool InteractionState::StartsNextCycle() {
    const std::uint64_t now = TimeUtil::GetServerTms();
    // Signed, since a clock set back by 50 ms gives -50 and waits, where an unsigned difference
    // would be huge and start a cycle at once.
    if (std::int64_t(now - m_LoopEnterTime) < GetRow().LastTime) return false;  // the clock may be set back
    m_LoopEnterTime = now;
    return true;
}

void InteractionState::RestartEffect(const std::string& path) {
    if (TableUtil::isEmptyString(path) || GetOwner().IsRelease()) return;
    if (m_LastEffect) m_LastEffect->Release();
    m_LastEffect = std::exchange(m_Effect, EffectResFacade::CreateEffectOn(GetOwner(), path, false));
}

void InteractionState::ReleaseEffect() {
    if (m_LastEffect) m_LastEffect->Release();
    if (m_Effect) m_Effect->Release();
    LetEffectPlayOn();
}

// Forgets the effects without releasing them, so a later ReleaseEffect no longer reaches them.
void InteractionState::LetEffectPlayOn() {
    m_Effect = m_LastEffect = nullptr;
}

HALCYON_DESCRIBE(InteractionState) {
    type.Method("ReleaseEffect", &InteractionState::ReleaseEffect);
}

}  // namespace halcyon
