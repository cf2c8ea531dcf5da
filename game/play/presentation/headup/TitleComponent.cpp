#include "game/play/presentation/headup/TitleComponent.h"

#include "engine/object/ClassBuilder.h"
#include "game/play/entity/HPComponent.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

void TitleComponent::Vote(Voter voter, bool isVisible) {
    m_Vetoes = isVisible ? m_Vetoes & ~voter : m_Vetoes | voter;
    if (!IsRelease()) IsShow() ? Show() : Hide();
}

bool TitleComponent::Init() {
    if (m_Plate) return true;
    if (m_LacksTemplates || IsRelease()) return false;
    m_LacksTemplates = !m_Plate.Take(m_Look.pictures, m_Look.texts);
    if (m_LacksTemplates) return false;
    OnInit();
    UpdatePosition();
    return true;
}

void TitleComponent::Hide() {
    m_Plate.GiveBack();
}

void TitleComponent::UpdatePosition() const {
    if (m_Plate) m_Plate.SetPosition(GetEntity().GetDisplayPosition() + GetOffset());
}

Vector3 TitleComponent::GetBoneOffset(BoneEnum bone) const {
    DisplayComponent* display = GetEntity().Get<DisplayComponent>();
    return display ? display->GetBonePosition(bone, true) : Vector3();
}

void HealthTitleComponent::OnInit() {
    m_Bar.Bind(m_Plate);
    UpdateHp();
}

void HealthTitleComponent::Hide() {
    m_Bar.Unbind();
    m_IsContentShow = false;
    Super::Hide();
}

void HealthTitleComponent::UpdateHp() {
    m_Bar.Update(*GetEntity().Get<HPComponent>());
}

bool HealthTitleComponent::IsHurt() const {
    const HPComponent& health = *GetEntity().Get<HPComponent>();
    return health.GetHp() < health.GetMaxHp();
}

void HealthTitleComponent::SetContentShown(bool isShown) {
    if (isShown == m_IsContentShow || !Init()) return;
    m_IsContentShow = isShown;
    m_Plate.SetActive(isShown);
    if (isShown) UpdatePosition();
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
