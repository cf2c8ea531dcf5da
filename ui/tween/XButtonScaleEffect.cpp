#include <vector>

#include "engine/controls/Selectable.h"
#include "engine/events/PointerEvent.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

/// A button that gives way while it is pressed.
class XButtonScaleEffect final : public Component, public IPointerDownHandler, public IPointerUpHandler {
    HALCYON_CLASS(XButtonScaleEffect, Component)
public:
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override { ScaleBy({1, 1, 1}); }

protected:
    void OnCreated() override;

private:
    void ScaleBy(Vector3 factor);

    Ref<SceneObject> m_Target;  // scaled in place of its own object and the others
    std::vector<Ref<Transform>> m_Others;
    Vector3 m_Pressed{0.9f, 0.9f, 0.9f};
    Vector3 m_Scale;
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
    if (!isOff) ScaleBy(m_Pressed);
}

void XButtonScaleEffect::ScaleBy(Vector3 factor) {
    const auto scale = [&](const Ref<Transform>& object) { Tweens::Scale(object, m_Scale * factor, 0.1f); };
    if (m_Target) return scale(m_Target->GetTransform());
    scale(GetTransform());
    for (const Ref<Transform>& other : m_Others)
        if (other) scale(other);
}

HALCYON_DESCRIBE(XButtonScaleEffect) {
    type.Implements<IPointerDownHandler>()
        .Implements<IPointerUpHandler>()
        .Stored("parentTarget", &XButtonScaleEffect::m_Target)
        .Stored("targetScale", &XButtonScaleEffect::m_Pressed)
        .Stored("graphic", &XButtonScaleEffect::m_Graphic)
        .Stored("selectable", &XButtonScaleEffect::m_Selectable)
        .Stored("needScales", &XButtonScaleEffect::m_Others);
}

}  // namespace halcyon
