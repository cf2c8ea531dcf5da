#pragma once

#include "engine/events/PointerEvent.h"
#include "engine/object/CallbackChain.h"
#include "engine/tween/Tween.h"
#include "ui/joystick/TouchControl.h"

namespace halcyon {

class CanvasGroup;
class Gestures;

/// A dynamic one appears where a finger comes down in its area.
HALCYON_ENUM(JoystickType, Dynamic, Static)
/// How far the thumb goes: until it touches the base's edge, until its middle does, or a set distance.
HALCYON_ENUM(RadiusBase, DeltaWidth, DeltaHeight, Width, Height, UserDefined)
HALCYON_ENUM(JoystickState, Normal, Pressed, Canceling)
HALCYON_ENUM(RectAnchor, UserDefined, BottomLeft, BottomCenter, BottomRight, CenterLeft, Center, CenterRight,
             TopLeft, TopCenter, TopRight)

/// A base with a thumb that follows one finger, or the keys. It is faint until it is pressed.
///
/// Its push is found anew in each step, so it ends with whatever pushes. A thumb that has stayed on the
/// screen while the joystick was away, as in a change of scene, pushes on, but what it had pressed is over.
class MobileJoystick final : public TouchControl,
                             public IPointerDownHandler,
                             public IDragHandler,
                             public IPointerUpHandler {
    HALCYON_CLASS(MobileJoystick, TouchControl)
public:
    MobileJoystick() : TouchControl("Horizontal", "Vertical") {}

    template <class... A>
    using Event = CallbackChain<Ref<MobileJoystick>, A...>;
    Event<Vector2> onTouchStart, onMoveStart, onMove;  ///< with the values of the axes
    Event<> onTouching, onMoveEnd, onTouchUp;
    Event<> onClick;               ///< after a touch that did not drag
    Event<bool> OnCancelingState;  ///< the finger has entered or left the cancel area
    Event<> OnTouchCancel;         ///< it was lifted there or taken away; in place of `onTouchUp`

    bool IsVisible() const { return m_IsVisible; }
    void SetVisible(bool visible);
    bool IsActivated() const { return m_IsActivated; }
    void SetActivated(bool activated);
    RectAnchor GetAnchor() const { return m_Anchor; }
    void SetAnchor(RectAnchor anchor);
    Vector2 GetAnchorOffset() const { return m_AnchorOffset; }  ///< inward from the anchor's edges
    void SetAnchorOffset(Vector2 offset);
    int GetTouchCount() const;

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFirstFrame() override;
    void OnFixedStep() override;
    void OnFrame() override;

private:
    using State = JoystickState;

    bool IsDynamic() const { return m_Type == JoystickType::Dynamic; }
    bool IsTouched() const { return m_State != State::Normal; }
    bool IsCanceling() const { return m_State == State::Canceling; }
    Vector2 GetThumbPosition() const { return m_Thumb ? m_Thumb->GetAnchoredPosition() : Vector2(); }
    bool IsPushed() const { return !IsAtRest(GetThumbPosition()); }
    int GetPointerId() const;  ///< of the finger that holds it, or -1
    float GetRadius() const;
    void FollowNewTouch();
    void TakeFreeFinger();
    Vector2 FindPush() const;  ///< by a finger, by keys or by nothing; 1 is as far as the thumb goes
    Vector2 FindPush(const PointerEvent& finger) const;
    bool HasDragged(const PointerEvent& finger) const;
    void ShowPush(Vector2 push);
    void Control(double seconds);
    bool Rest();  ///< false while inertia carries the axes on
    void EndTouch(bool isCanceled, bool isClick);
    void GoHome();
    void SetState(State state);
    void ShowVisibility();
    void PlaceAtAnchor();

    JoystickType m_Type = JoystickType::Static;
    JoystickArea m_Area = JoystickArea(AreaType::FullScreen);
    RadiusBase m_RadiusBase = RadiusBase::DeltaWidth;
    float m_Radius = 0;
    RectAnchor m_Anchor = RectAnchor::UserDefined;
    Vector2 m_AnchorOffset;
    Ref<RectTransform> m_Thumb, m_CancelArea;
    bool m_HidesImages = true;  // of a dynamic one that is not visible
    bool m_FollowsKeys = false, m_UsesFixedSteps = false;
    bool m_MeasuresFromMiddle = false;  // else from where the finger came down
    bool m_JumpsOnPress = false;        // the thumb, if it is measured from the middle
    bool m_IsVisible = true, m_IsActivated = true;

    Ref<RectTransform> m_Rect;
    Ref<CanvasGroup> m_Group;
    Ref<Gestures> m_Gestures;
    Ptr<Tween> m_Fade;
    Vector2 m_Home;
    State m_State = State::Normal;
    static inline int s_PressedCount = 0;  // of all joysticks: meanwhile two fingers make no gesture
    bool m_StartsVisible = true, m_StartsActivated = true;  // when it is enabled
};

}  // namespace halcyon
