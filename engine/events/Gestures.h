#pragma once

#include <vector>

#include "engine/object/CallbackChain.h"
#include "engine/scene/Component.h"

namespace halcyon {

class Camera;
struct Touch;

/// One step of what a finger does, or two together.
struct Gesture {
    HALCYON_PLAIN(Gesture)
    Vector2 position;  ///< in pixels; of two, the middle between them
    Vector2 delta;     ///< since the last step
    int finger = -1;   ///< none of two
    int touchCount = 0;
    float pinchDelta = 0;   ///< pixels by which they have parted; below 0 they have come together
    bool isOverUi = false;  ///< it came down there; of two, both did

    Vector3 GetWorldPoint(const Camera& camera, float depth) const;
};

/// Recognises gestures and tells of them. It lives on an object of its own that survives scene loads.
class Gestures : public Component {
    HALCYON_CLASS(Gestures, Component)
public:
    static Ref<Gestures> Get();     ///< made when it is first asked for
    static void RunFrame();         ///< hands it the touches of this frame
    void TurnWheel(float notches);  ///< of the mouse: a pinch at the pointer, all at once

    // Of each finger by itself. Two on the ground together neither tap nor begin to swipe: they may pinch.
    CallbackChain<Gesture> TouchStarted, TouchEnded;
    CallbackChain<Gesture> Tapped;  ///< lifted without a swipe
    CallbackChain<Gesture> Swiped;  ///< each step; none during a pinch
    /// On: what comes down on the UI makes none of these, nor does the second tap of one who taps it twice,
    /// though the first may have hidden what was there.
    bool detectsUi = true;

    // Of two. It is told over the UI, too: what lies below that asks the gesture.
    CallbackChain<Gesture> Pinched;
    bool IsPinching() const { return m_IsPinching; }
    bool usesTwoFingers = true;

protected:
    void OnDisabled() override;

private:
    struct Finger {
        int id;
        Vector2 position;  // where it came down, or where its swipe was last told
        bool isOverUi;
        bool isSwiping = false, isAlone = true;
    };

    void HandleTouches();
    bool IsMeantForUi(Vector2 position) const;
    void Follow(const Touch& touch, int count);
    void Start(const Touch& a, const Touch& b, int count);
    void Step(const Touch& a, const Touch& b, int count);
    void Pinch(float change);
    void End();
    void Tell(const CallbackChain<Gesture>& notice, Gesture gesture) const;

    std::vector<Finger> m_Down;
    struct {
        Vector2 position;
        double time = -1;
    } m_UiTap;  // the last one
    Gesture m_Gesture;
    int m_Fingers[2] = {-1, -1};
    float m_Distance = 0;  // between the fingers; at first the one at the start
    bool m_IsPinching = false;
};

}  // namespace halcyon
