#include "engine/events/Gestures.h"
#include "engine/gui/Gui.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/RectTransform.h"
#include "game/stage/camera/XCamera.h"

namespace halcyon {

/// Lets a camera follow a plain object, where there are no entities.
class CameraTestTarget final : public Component, public ICameraTarget {
    HALCYON_CLASS(CameraTestTarget, Component)
public:
    Vector3 GetDisplayPosition() const override { return GetTransform()->GetPosition(); }
    Vector3 GetForward() const override { return GetTransform()->GetForward(); }
};

HALCYON_DESCRIBE(CameraTestTarget) {
    type.Implements<ICameraTarget>();
}

/// Drives the camera of its object with a button for each operation of the rig: "Scene/CameraTest.scene".
class CameraTest final : public Component {
    HALCYON_CLASS(CameraTest, Component)
protected:
    void OnFirstFrame() override {
        m_Rig = Make<XCamera>(GetComponent<Camera>());
        Gestures::Get()->Swiped.Add({this, &CameraTest::OnSwipe});
        Gestures::Get()->Pinched.Add({this, &CameraTest::OnPinch});
    }
    void OnFrame() override {
        m_Rig->UpdateFrame();
        m_Rig->Draw();
    }

    void OnGui() override {
        if (!m_Rig) return;
        const Ref<ICameraTarget> target = m_Target.As<ICameraTarget>();
        if (Button(0, 0, "FollowTarget")) m_Rig->FollowTarget(target, m_Distance, m_Rotation, kAbove);
        if (Button(1, 0, "FollowTargetNow"))
            return m_Rig->FollowTargetNow(target, m_Distance, m_Rotation, kAbove);
        if (Button(0, 1, "LookAtPosition")) return m_Rig->LookAt({}, kFar, Pitched());
        if (Button(1, 1, "LookAtPositionNow")) return m_Rig->LookAtNow({}, kFar, Pitched());
        if (Button(0, 2, "LookAt180")) return Turn({0, 180, 0});
        if (Button(0, 3, "CloseUpTarget")) return m_Rig->CloseUpTarget(target, Aside());
        if (Button(1, 3, "CloseUpTargetNow")) return m_Rig->CloseUpTargetNow(target, Aside());
        if (Button(0, 4, "FollowTargetOffset"))
            m_Rig->FollowTarget(target, m_Distance, m_Rotation, kAbove, Aside());
    }

private:
    static constexpr Vector3 kAbove{0, 1.5f, 0};
    static constexpr float kFar = 10;

    static bool Button(float column, float row, std::string_view text) {
        return Gui::Button({column * 120, row * 50, 120, 50}, text);
    }
    /// 330 units of the UI to the left, in pixels.
    static Vector2 Aside() {
        const Ref<SceneObject> canvas = SceneObject::Find("RootCanvas");
        const RectTransform* rect = canvas ? canvas->GetTransform()->AsRect() : nullptr;
        const float width = rect ? rect->GetRect().width : 0;
        return {width > 0 ? float(Screen::Width()) * -330 / width : 0, 0};
    }

    Vector3 Pitched() {
        m_Rotation.x = 45;
        return m_Rotation;
    }
    void Turn(Vector3 degrees) { m_Rig->ChangeRotation(m_Rotation += degrees); }
    void OnSwipe(Gesture swipe) {
        if (!swipe.isOverUi && swipe.touchCount < 2) Turn(Vector3(swipe.delta.y, -swipe.delta.x, 0) * 0.1f);
    }
    void OnPinch(Gesture pinch) {
        if (!pinch.isOverUi) m_Rig->ChangeDistance(m_Distance += 0.05f * pinch.pinchDelta);
    }

    Ref<Object> m_Target;  // an ICameraTarget
    float m_Distance = 0;
    Vector3 m_Rotation;
    Ptr<XCamera> m_Rig;
};

HALCYON_DESCRIBE(CameraTest) {
    type.Setting("m_Target", &CameraTest::m_Target)
        .Setting("m_Distance", &CameraTest::m_Distance)
        .Setting("m_Rotation", &CameraTest::m_Rotation);
}

}  // namespace halcyon
