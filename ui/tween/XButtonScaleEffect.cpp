/*
 * Shrinks a button while it is pressed and brings it back on release. Both pointer events end in
 * GoTo, which moves a single depth between 0 at rest and 1 when pressed; Show turns each step of
 * it into a scale for the target, or else for its own object and the others. The resting scale is
 * read in OnCreated, before a press can change it.
 */
#include <vector>

#include "engine/controls/Selectable.h"
#include "engine/events/PointerEvent.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"
#include "ui/widget/XToggleUIGroup.h"

namespace halcyon {

/// A button that gives way while it is pressed.
class XButtonScaleEffect final : public Component, public IPointerDownHandler, public IPointerUpHandler {
    HALCYON_CLASS(XButtonScaleEffect, Component)
public:
    void OnPointerDown(PointerEvent& event) override;
    // Not held back by m_Graphic or m_Selectable, so a button that is switched off while held
    // still returns.
    void OnPointerUp(PointerEvent& event) override { GoTo(0); }

protected:
    void OnCreated() override;

private:
    void GoTo(float depth);
    void Show(float depth);

    Ref<SceneObject> m_Target;  // scaled in place of its own object and the others
    std::vector<Ref<Transform>> m_Others;
    Vector3 m_Pressed{0.9f, 0.9f, 0.9f};
    Vector3 m_Scale;
    float m_Depth = 0;  // 1: pressed
    Ptr<Tween> m_Motion;
    // What may be off, if set: then it does not give way.
    Ref<Graphic> m_Graphic;
    Ref<Selectable> m_Selectable;
};

void XButtonScaleEffect::OnCreated() {
    m_Scale = (m_Target ? m_Target : GetObject())->GetTransform()->GetLocalScale();
}

void XButtonScaleEffect::OnPointerDown(PointerEvent&) {
    const bool isOff =
        (m_Graphic && !m_Graphic->IsHittable()) || (m_Selectable && !m_Selectable->IsInteractable());
    if (!isOff) GoTo(1);
}

void XButtonScaleEffect::GoTo(float depth) {
    // The old motion has to go first, or both would write m_Depth. The new one starts at the depth
    // reached: released at 0.4, it runs from 0.4 to 0 without a jump, still in 0.1 seconds.
    if (m_Motion) m_Motion->Kill();
    m_Motion = Tweens::Float(m_Depth, depth, 0.1f, {this, &XButtonScaleEffect::Show});
}

void XButtonScaleEffect::Show(float depth) {
    m_Depth = depth;
    const auto scale = [&](const Ref<Transform>& object) {
        // What grows when it is selected may do so at this very touch.
        const Ref<XToggleUIGroup> toggle = object->GetComponent<XToggleUIGroup>();
        const Vector3 own = toggle && toggle->CanGrow() ? Vector3(1, 1, 1) * toggle->GetScale() : m_Scale;
        // Halfway down, with the default of 0.9, the factor is 0.95, so an own scale of 2 becomes
        // 1.9.
        object->SetLocalScale(own * Lerp(Vector3(1, 1, 1), m_Pressed, depth));
    };
    if (m_Target) return scale(m_Target->GetTransform());
    scale(GetTransform());
    for (const Ref<Transform>& other : m_Others)
        if (other) scale(other);
}

HALCYON_DESCRIBE(XButtonScaleEffect) {
    type.Implements<IPointerDownHandler>()
        .Implements<IPointerUpHandler>()
        .Setting("parentTarget", &XButtonScaleEffect::m_Target)
        .Setting("targetScale", &XButtonScaleEffect::m_Pressed)
        .Setting("graphic", &XButtonScaleEffect::m_Graphic)
        .Setting("selectable", &XButtonScaleEffect::m_Selectable)
        .Setting("needScales", &XButtonScaleEffect::m_Others);
}

}  // namespace halcyon
