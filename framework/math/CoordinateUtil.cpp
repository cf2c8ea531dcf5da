/*
 * Converts points from the world to the screen and on to a canvas, and turns directions between a
 * camera's view and the world. Points take two steps: the camera projects them onto the screen,
 * then the canvas's own camera maps them into a rectangle. Directions use either the camera's full
 * rotation or its yaw alone. Nothing is stored; a canvas left out is looked up in GameView at each
 * call.
 */
#include "framework/math/CoordinateUtil.h"

#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "framework/transform/GameView.h"

namespace halcyon {
namespace {

Ref<Canvas> OrThatOfWindows(Ref<Canvas> canvas) {
    return canvas ? canvas : GameView::GetCanvas();
}

Ref<RectTransform> RectOf(Ref<Canvas> canvas) {
    return canvas->GetTransform()->AsRect();
}

// Leaves out pitch and roll, so turning by it keeps a direction's height and length.
Quaternion Yaw(Ref<Camera> camera) {
    return Quaternion::Euler({0, camera->GetTransform()->GetEulerAngles().y, 0});
}

// The 2D y becomes z: (0, 1) turns into (0, 0, 1), and the height is 0.
Vector3 OnGround(Vector2 direction) {
    return {direction.x, 0, direction.y};
}

}  // namespace

Vector3 CoordinateUtil::WorldToCanvasPosition(Vector3 position, Ref<Canvas> canvas) {
    return WorldToCanvasPosition(GameView::GetWorldCamera(), position, OrThatOfWindows(canvas));
}
// The canvas must be given here, as its rectangle is read directly; the shorter overload fills in
// a missing one beforehand. The z of the result is the depth from the projection, not a canvas
// coordinate.
Vector3 CoordinateUtil::WorldToCanvasPosition(Ref<Camera> camera, Vector3 position, Ref<Canvas> canvas) {
    const Vector3 onScreen = camera->WorldToScreenPoint(position);
    return {ScreenPointToLocalPointInRectangle(RectOf(canvas), onScreen.XY(), canvas), onScreen.z};
}

Vector2 CoordinateUtil::ScreenPointToLocalPointInRectangle(Ref<RectTransform> rect, Vector2 screenPoint,
                                                           Ref<Canvas> canvas) {
    // Two cameras may be involved: the one that projected the point, and the canvas's, which has
    // to be used here for the point to land where the UI is drawn. A miss gives (0, 0), which
    // can't be told from a real hit there.
    return rect->ScreenToLocalPoint(screenPoint, OrThatOfWindows(canvas)->GetCamera().Get())
        .value_or(Vector2());
}
bool CoordinateUtil::IsScreenPointOverArea(Ref<RectTransform> rect, Vector2 screenPoint, Ref<Canvas> canvas) {
    return rect->ContainsScreenPoint(screenPoint, OrThatOfWindows(canvas)->GetCamera().Get());
}
// The pointer's position is relative to the canvas's own rectangle, so it suits elements placed
// directly in that.
Vector2 CoordinateUtil::GetUIMousePosition() {
    const Ref<Canvas> canvas = GameView::GetCanvas();
    return ScreenPointToLocalPointInRectangle(RectOf(canvas), Input::GetPointerPosition(), canvas);
}

Vector3 CoordinateUtil::DirectionFromCameraToWorld(Ref<Camera> camera, Vector3 direction) {
    return camera->GetTransform()->TransformDirection(direction);
}
Vector3 CoordinateUtil::DirectionFromCameraToWorld(Ref<Camera> camera, Vector2 direction) {
    return DirectionFromCameraToWorld(camera, OnGround(direction));
}
Vector3 CoordinateUtil::DirectionFromWorldToCamera(Ref<Camera> camera, Vector3 direction) {
    return camera->GetTransform()->InverseTransformDirection(direction);
}

// For a camera that looks down steeply with a yaw of 0, (0, 0, 1) stays (0, 0, 1); the full
// rotation would tilt it towards the ground.
Vector3 CoordinateUtil::DirectionFromCameraToWorldY(Ref<Camera> camera, Vector3 direction) {
    return Yaw(camera) * direction;
}
Vector3 CoordinateUtil::DirectionFromCameraToWorldY(Ref<Camera> camera, Vector2 direction) {
    return DirectionFromCameraToWorldY(camera, OnGround(direction));
}
// The inverse yaw undoes DirectionFromCameraToWorldY for the same camera, apart from rounding.
Vector3 CoordinateUtil::DirectionFromWorldToCameraY(Ref<Camera> camera, Vector3 direction) {
    return Yaw(camera).Inverse() * direction;
}

HALCYON_DESCRIBE(CoordinateUtil) {
    // Overload picks one of several functions of the same name by its parameters. The nullptr
    // defaults let scripts omit the canvas, which then means that of the windows; the form with a
    // camera has no such default.
    type.Method("WorldToCanvasPosition",
                Overload<Vector3, Ref<Canvas>>(&CoordinateUtil::WorldToCanvasPosition), nullptr)
        .Method("WorldToCanvasPosition",
                Overload<Ref<Camera>, Vector3, Ref<Canvas>>(&CoordinateUtil::WorldToCanvasPosition))
        .Method("ScreenPointToLocalPointInRectangle", &CoordinateUtil::ScreenPointToLocalPointInRectangle,
                nullptr)
        .Method("IsScreenPointOverArea", &CoordinateUtil::IsScreenPointOverArea, nullptr)
        .Method("GetUIMousePosition", &CoordinateUtil::GetUIMousePosition)
        .Method("DirectionFromCameraToWorld",
                Overload<Ref<Camera>, Vector3>(&CoordinateUtil::DirectionFromCameraToWorld))
        .Method("DirectionFromCameraToWorld",
                Overload<Ref<Camera>, Vector2>(&CoordinateUtil::DirectionFromCameraToWorld))
        .Method("DirectionFromWorldToCamera", &CoordinateUtil::DirectionFromWorldToCamera)
        .Method("DirectionFromCameraToWorldY",
                Overload<Ref<Camera>, Vector3>(&CoordinateUtil::DirectionFromCameraToWorldY))
        .Method("DirectionFromCameraToWorldY",
                Overload<Ref<Camera>, Vector2>(&CoordinateUtil::DirectionFromCameraToWorldY))
        .Method("DirectionFromWorldToCameraY", &CoordinateUtil::DirectionFromWorldToCameraY);
}

}  // namespace halcyon
