#pragma once

#include <vector>

#include "engine/events/PointerEvent.h"

namespace halcyon {

class Graphic;
class Selectable;

/// A button that gives way while it is pressed.
class XButtonScaleEffect final : public Component, public IPointerDownHandler, public IPointerUpHandler {
    HALCYON_CLASS(XButtonScaleEffect, Component)
public:
    void OnPointerDown(PointerEvent& event) override { ScaleBy(m_Pressed); }
    void OnPointerUp(PointerEvent& event) override { ScaleBy({1, 1, 1}); }

protected:
    void OnCreated() override;

private:
    void ScaleBy(Vector3 factor);

    Ref<SceneObject> m_Target;  // scaled in place of its own object and the others
    std::vector<Ref<Transform>> m_Others;
    Vector3 m_Pressed{0.9f, 0.9f, 0.9f};
    Vector3 m_Scale;
    // What may switch it off, if set.
    Ref<Graphic> m_Graphic;
    Ref<Selectable> m_Selectable;
};

}  // namespace halcyon
