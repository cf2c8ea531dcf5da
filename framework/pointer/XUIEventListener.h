#pragma once

#include "engine/events/PointerEvent.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// Turns the pointer events of its object into callbacks. Drags go on to the objects above.
///
/// A press that is held long enough is a long press, if somebody listens for these; no click follows then.
class XUIEventListener final : public Component,
                               public IPointerDownHandler,
                               public IPointerUpHandler,
                               public IPointerClickHandler,
                               public IPointerEnterHandler,
                               public IPointerExitHandler {
    HALCYON_CLASS(XUIEventListener, Component)
public:
    using VoidDelegate = Callback<void(Ref<SceneObject> object)>;

    /// The object's listener; it gets one if it has none.
    static Ref<XUIEventListener> Get(const Ref<SceneObject>& object);

    VoidDelegate onClick, onDown, onUp, onLongPress, onEnter, onExit;

    /// How long a long press is, apart from the tenth of a second that comes on top.
    void ChangeLogPressTime(float seconds) { m_LongPressTime = seconds; }
    /// For who hears of a long press but does not want any: a click may still follow.
    void IgnoreLongPress() { m_LongPressed = nullptr; }
    const Ptr<PointerEvent>& CurrentPointerData() const { return m_PointerData; }  ///< of the last event

    static inline bool IsOverGUI = false;  ///< set by each press, release and heard click; never cleared here
    static bool IsUIEvent();               ///< whether the pointer is over any UI now

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

protected:
    void OnCreated() override;

private:
    Routine WaitForLongPress(Ptr<PointerEvent> press);

    Ptr<PointerEvent> m_PointerData;
    float m_LongPressTime = 0.3f;
    int m_LongPress = 0;              // the routine that waits for it, or 0
    Ptr<PointerEvent> m_LongPressed;  // the press that was a long one
    double m_LastClick = 0;
    bool m_UseDefaultSound = true;
    bool m_IsAlphaHit = false;
};

}  // namespace halcyon
