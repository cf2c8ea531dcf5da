#pragma once

#include "engine/events/PointerEvent.h"

namespace halcyon {

class Graphic;

/// What all controls have in common: they can be switched off, selected and reached from one another with
/// keys. While one is pressed, its target graphic is darker.
class Selectable : public Component,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public ISelectable {
    HALCYON_CLASS(Selectable, Component)
public:
    bool IsInteractable() const { return m_IsInteractable; }  ///< off: it takes no input
    void SetInteractable(bool interactable);
    Ref<Graphic> GetTargetGraphic() const { return m_TargetGraphic; }
    void SetTargetGraphic(Ref<Graphic> graphic);

    /// As if it had been pressed: not while the control is hidden or switched off, which also ends it.
    void Select();
    bool IsSelected() const;
    /// The nearest control in a direction of the screen, (1, 0) being right, or nothing.
    Ref<Selectable> FindNeighbor(Vector2 direction) const;

    void OnPointerDown(PointerEvent& event) override { SetPressed(m_IsInteractable); }
    void OnPointerUp(PointerEvent& event) override { SetPressed(false); }
    bool CanBeSelected() const override { return m_IsInteractable; }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void Deselect();

private:
    void SetPressed(bool pressed);

    bool m_IsInteractable = true, m_IsPressed = false;
    Ref<Graphic> m_TargetGraphic;
};

}  // namespace halcyon
