#pragma once

#include "engine/object/CallbackChain.h"
#include "engine/scene/Component.h"

namespace halcyon {

class Camera;
struct Touch;

/// One step of what two fingers do together.
struct Gesture {
    HALCYON_PLAIN(Gesture)
    Vector2 position;  ///< the middle between them, in pixels
    Vector2 delta;     ///< since the last step
    int touchCount = 0;
    float pinchDelta = 0;   ///< pixels by which they have parted or come together, never negative
    bool isOverUi = false;  ///< both came down on it

    Vector3 GetWorldPoint(const Camera& camera, float depth) const;
};

/// Recognises gestures and tells of them. It lives on an object of its own that survives scene loads.
class Gestures : public Component {
    HALCYON_CLASS(Gestures, Component)
public:
    static Ref<Gestures> Get();  ///< made when it is first asked for

    CallbackChain<Gesture> TwoFingersStarted;
    CallbackChain<Gesture> PinchedIn;   ///< the fingers come together
    CallbackChain<Gesture> PinchedOut;  ///< they part
    CallbackChain<Gesture> PinchEnded;

    /// Whether the finger touches the UI now.
    static bool IsFingerOverUi(int finger);

    bool usesTwoFingers = true;
    bool recognizesPinch = true;
    bool recognizesTwist = true;     ///< kept for those who ask; nothing tells of a twist
    bool detectsUi = true;           ///< on: what both fingers do on the UI is no gesture
    bool selectsObjects = false;     ///< kept for those who ask
    float minimumPinchLength = 100;  ///< pixels by which the fingers part or come together before it counts

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void HandleTouches();
    void Start(const Touch& a, const Touch& b, int count);
    void Step(const Touch& a, const Touch& b, int count);
    void End();
    void Tell(const CallbackChain<Gesture>& notice);

    Gesture m_Gesture;
    int m_Fingers[2] = {-1, -1};
    float m_Distance = 0;  // between the fingers; at first the one at the start
    bool m_IsPinching = false;
};

}  // namespace halcyon
