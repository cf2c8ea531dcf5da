#include "ui/tween/XButtonScaleEffect.h"

#include "engine/controls/Selectable.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

void XButtonScaleEffect::OnCreated() {
    m_Scale = (m_Target ? m_Target : GetObject())->GetTransform()->GetLocalScale();
}

void XButtonScaleEffect::ScaleBy(Vector3 factor) {
    if ((m_Graphic && !m_Graphic->IsHittable()) || (m_Selectable && !m_Selectable->IsInteractable())) return;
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
