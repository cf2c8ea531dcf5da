/*
 * Shows the figures that stand about in a scene. A new show id reloads the model, and when it has
 * loaded it gets its shadow and starts its loop. For table NPCs visibility also hangs on the
 * condition of the entity's row, unless a flag or the story overrides it, and seats are tied to
 * nodes of the model.
 */
#include "game/play/presentation/NpcDisplayComponent.h"

#include "config/catalogue/SceneTables.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/parts/Seat.h"

namespace halcyon {

void IdlingDisplayComponent::SetNpcShowId(int showId) {
    if (ChangeShowId(showId)) Reload();
}

void IdlingDisplayComponent::OnLoadComplete() {
    // A radius of 0 in the row means no shadow.
    if (GetVolumeRadius() > 0) m_Actor->AddShadow();
    PlayLoop();
}

float IdlingDisplayComponent::GetVolumeRadius() const {
    return m_Row ? m_Row->ShadowRadius : Super::GetVolumeRadius();
}

void NpcDisplayComponent::SetNpcShowId(int showId) {
    // The condition is settled first, so that IsShow can go by it when the base class reloads. It
    // is asked again even if the show id is the same.
    CheckCondition();
    Super::SetNpcShowId(showId);
}

bool NpcDisplayComponent::IsShow() const {
    const bool ignoresCondition = m_IgnoreCondition || (m_Story && m_Story.Get()->IgnoresCondition());
    // Ignoring the condition does not force the NPC into view: the base class must still agree.
    return (ignoresCondition || IsConditionFit()) && Super::IsShow();
}

void NpcDisplayComponent::InitSeat(const std::vector<Ptr<Seat>>& seats) {
    if (IsRelease()) return;
    const EntityId id = GetEntity().GetId();
    const Ref<Transform> all = FindChild("Seats");
    if (!all) XLogger::LogError(Format("don't have seats:{0}", id));
    for (const Ptr<Seat>& seat : seats) {
        // Also with nothing: the model before is somebody else's now.
        seat->SetTransform(all ? all->Find(Format("Seat{0}", seat->GetIndex())) : nullptr);
        // If "Seats" itself is missing, the one message above stands for them all.
        if (all && !seat->GetTransform())
            XLogger::LogError(Format("{0} don't have seat {1}", id, seat->GetIndex()));
    }
}

HALCYON_DESCRIBE(IdlingDisplayComponent) {
    type.Method("SetNpcShowId", &IdlingDisplayComponent::SetNpcShowId);
}

HALCYON_DESCRIBE(NpcDisplayComponent) {
    type.Constructor<GameEntity&>()
        .Method("SetIgnoreCondition", &NpcDisplayComponent::SetIgnoreCondition)
        .Method("InitSeat", &NpcDisplayComponent::InitSeat);
}

HALCYON_DESCRIBE(PlotDisplayComponent) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
