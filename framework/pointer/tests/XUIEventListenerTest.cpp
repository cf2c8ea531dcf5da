/*
 * Feeds a pointer listener hand-made down, up and click events and compares the words its
 * callbacks append to one string. Press plays a whole press and runs frames between down and up,
 * so that callbacks that wait for time can fire. The expected strings fix both which callbacks run
 * and their order, with < and > standing for the global callbacks around a click.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/scene/World.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/pointer/XUIEventListener.h"

namespace halcyon {
namespace {

/// Writes down what a listener hears of one press.
class XUIEventListenerTest : public testing::Test {
protected:
    XUIEventListenerTest() {
        object = SceneObject::New("Button");
        listener = XUIEventListener::Get(object);
        EXPECT_EQ(XUIEventListener::Get(object), listener);
        listener->onDown = [this](Ref<SceneObject>) { heard += "down "; };
        listener->onUp = [this](Ref<SceneObject>) { heard += "up "; };
        listener->onClick = [this](Ref<SceneObject> clicked) { heard += clicked->GetName() + " "; };
        GlobalEventListener::SetClickStartCallback([this](Ref<SceneObject>) { heard += "< "; });
        GlobalEventListener::SetClickEndCallback([this](Ref<SceneObject>) { heard += "> "; });
    }
    ~XUIEventListenerTest() {
        // The global callbacks hold this, so they are emptied before the fixture is gone.
        GlobalEventListener::SetClickStartCallback({});
        GlobalEventListener::SetClickEndCallback({});
        World::Clear();
    }

    /// In the order of the event system: the release comes before the click.
    std::string Press(double seconds, bool becomesDrag = false) {
        heard.clear();
        const auto event = Make<PointerEvent>();
        listener->OnPointerDown(*event);
        for (double time = 0; time < seconds; time += 0.05)
            FrameLoop::RunFrame(0.05);
        event->dragging = becomesDrag;
        // A callback may have destroyed the object during the frames or the release, and the
        // reference then tests as null.
        if (listener) listener->OnPointerUp(*event);
        if (listener) listener->OnPointerClick(*event);
        return heard;
    }

    Ref<SceneObject> object;
    Ref<XUIEventListener> listener;
    std::string heard;
};

TEST_F(XUIEventListenerTest, ALongPressIsNoClick) {
    EXPECT_EQ(Press(1), "down up < Button > ");
    listener->onLongPress = [this](Ref<SceneObject>) { heard += "long "; };
    EXPECT_EQ(Press(0.3), "down up < Button > ");
    // The default limit lies between this press and the one of 0.3 before it. Once it is reached,
    // the click and both global callbacks are lost, but the release is still heard.
    EXPECT_EQ(Press(0.5), "down long up ");
    EXPECT_EQ(Press(0.2), "down up < Button > ");
    listener->ChangeLogPressTime(1);
    EXPECT_EQ(Press(1), "down up < Button > ");
    EXPECT_EQ(Press(1.2), "down long up ");
}

TEST_F(XUIEventListenerTest, TwoQuickFingersAreNoLongPress) {
    listener->onLongPress = [this](Ref<SceneObject>) { heard += "long "; };
    const auto event = Make<PointerEvent>();
    for (const auto step : {&XUIEventListener::OnPointerDown, &XUIEventListener::OnPointerUp})
        for (int finger = 0; finger < 2; ++finger)
            ((*listener).*step)(*event);
    // Twenty frames of 0.05 make one second, longer than the press of 0.5 that fires in the test
    // above.
    for (int i = 0; i < 20; ++i)
        FrameLoop::RunFrame(0.05);
    EXPECT_EQ(heard, "down down up up ");
}

TEST_F(XUIEventListenerTest, ADragIsNoClick) {
    EXPECT_EQ(Press(0.1, true), "down up ");
    // The global callbacks do not depend on onClick being set.
    listener->onClick = nullptr;
    EXPECT_EQ(Press(0.1), "down up < > ");
}

TEST_F(XUIEventListenerTest, CallbacksMayDestroyTheObject) {
    listener->onClick = [](Ref<SceneObject> clicked) { clicked->DestroyNow(); };
    EXPECT_EQ(Press(0.1), "down up < > ");

    object = SceneObject::New("Button");
    listener = XUIEventListener::Get(object);
    listener->onLongPress = [](Ref<SceneObject> pressed) { pressed->DestroyNow(); };
    // The new listener has no onDown, and after the long press has destroyed the object neither a
    // release nor a click is heard.
    EXPECT_EQ(Press(1), "");
}

}  // namespace
}  // namespace halcyon
