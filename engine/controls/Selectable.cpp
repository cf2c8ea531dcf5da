/*
 * Keeps the pressed and selected state of a control and finds the next control in a direction.
 * Enabled controls enter themselves in a shared list, which FindNeighbor searches. The pressed
 * state lives here and shows as a tint on the target graphic, while the selection belongs to
 * EventSystem and is only asked for. Disabling a control or making it not interactable ends both
 * states.
 */
#include "engine/controls/Selectable.h"

#include <algorithm>

#include "engine/events/EventSystem.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Graphic.h"

namespace halcyon {
namespace {

constexpr Color32 kPressedTint{204, 204, 204};

std::vector<Selectable*>& Running() {
    // Never destroyed, so controls that are disabled during program exit still find it. It holds
    // plain pointers, so each control has to leave it in OnDisabled.
    static auto& running = *new std::vector<Selectable*>;
    return running;
}

Vector2 CenterOf(const Selectable& control) {
    const RectTransform* rect = control.GetTransform()->AsRect();
    return rect ? rect->TransformPoint(rect->GetRect().Center()).XY()
                : control.GetTransform()->GetPosition().XY();
}

}  // namespace

void Selectable::OnEnabled() {
    Running().push_back(this);
}
void Selectable::OnDisabled() {
    std::erase(Running(), this);
    SetPressed(false);
    Deselect();
}

void Selectable::SetInteractable(bool interactable) {
    m_IsInteractable = interactable;
    if (interactable) return;
    SetPressed(false);
    Deselect();
}

void Selectable::SetTargetGraphic(Ref<Graphic> graphic) {
    // Releases first, while the old graphic is still known, so that it does not keep the pressed
    // tint.
    SetPressed(false);
    m_TargetGraphic = graphic;
}

void Selectable::SetPressed(bool pressed) {
    // The state is stored even without a graphic, and the tint is written only when the state
    // changes.
    if (std::exchange(m_IsPressed, pressed) == pressed || !m_TargetGraphic) return;
    m_TargetGraphic->SetTint(pressed ? kPressedTint : Color32());
}

void Selectable::Select() {
    if (IsActiveAndEnabled() && CanBeSelected()) EventSystem::SetSelected(GetObject());
}
void Selectable::Deselect() {
    if (IsSelected()) EventSystem::SetSelected(nullptr);
}
bool Selectable::IsSelected() const {
    // Without the first test, a control that has no object would count as selected whenever
    // nothing is.
    return GetObject() && EventSystem::GetSelected() == GetObject();
}

Ref<Selectable> Selectable::FindNeighbor(Vector2 direction) const {
    const Vector2 from = CenterOf(*this);
    Selectable* best = nullptr;
    float bestScore = 0;
    for (Selectable* other : Running()) {
        const Vector2 way = CenterOf(*other) - from;
        // Near ones win, and those that lie straight ahead.
        const float score = Dot(way, direction) / std::max(way.SquaredLength(), 1e-6f);
        if (other != this && other->CanBeSelected() && score > bestScore) best = other, bestScore = score;
    }
    return best;
}

HALCYON_DESCRIBE(Selectable) {
    type.Implements<IPointerDownHandler>()
        .Implements<IPointerUpHandler>()
        .Implements<ISelectable>()
        .Stored("interactable", &Selectable::m_IsInteractable)
        .Stored("targetGraphic", &Selectable::m_TargetGraphic)
        .Property("interactable", &Selectable::IsInteractable, &Selectable::SetInteractable)
        .Property("targetGraphic", &Selectable::GetTargetGraphic, &Selectable::SetTargetGraphic)
        .Method("Select", &Selectable::Select)
        .Method("FindNeighbor", &Selectable::FindNeighbor);
}

}  // namespace halcyon
