/*
 * Lends a title its plate for as long as it shows: OnShow takes the objects, lets the subclass
 * fill them and answers their roots, or nothing if the plate could not be taken. Titles with hit
 * points bind their bar in Fill and free it in OnHide, before the plate goes back. Their entity
 * must have an HPComponent.
 */
#include "game/play/presentation/headup/TitleComponent.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/parts/HPComponent.h"

namespace halcyon {

FloatingComponent::Parts TitleComponent::OnShow() {
    if (!m_Plate.Take(m_Look.pictures, m_Look.texts)) return {};
    Fill();
    return m_Plate.GetRoots();
}

void HealthTitleComponent::Fill() {
    m_Bar.Bind(m_Plate);
    UpdateHp();
}

void HealthTitleComponent::OnHide() {
    m_Bar.Unbind();
    Super::OnHide();
}

void HealthTitleComponent::UpdateHp() {
    m_Bar.Update(*GetEntity().Get<HPComponent>());
}

void HealthTitleComponent::WantWhileHurt() {
    const HPComponent& health = *GetEntity().Get<HPComponent>();
    // Want comes before the update, so that a bar which appears through this hit still sees the
    // loss. If 100 of 100 fall to 80, Fill binds the bar and draws a trail for 0.2; the update
    // below then finds no further loss.
    Want(health.GetHp() < health.GetMaxHp());
    UpdateHp();
}

HALCYON_DESCRIBE(TitleComponent) {
    using Self = TitleComponent;
    type.Property("IsShow", &Self::IsShow)
        .Method("SetVisibleByActor", &Self::SetVisibleByActor)
        .Method("SetVisibleByPlot", &Self::SetVisibleByPlot)
        .Method("SetVisibleByRide", &Self::SetVisibleByRide)
        .Method("SetVisibleBySetting", &Self::SetVisibleBySetting)
        .Method("UpdateInfo", &Self::UpdateInfo)
        .Method("OnLanguageChange", &Self::OnLanguageChange);
}

HALCYON_DESCRIBE(HealthTitleComponent) {}

}  // namespace halcyon
