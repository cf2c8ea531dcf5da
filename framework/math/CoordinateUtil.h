#pragma once

#include "engine/ui/Canvas.h"

namespace halcyon {

/// Between the world, the screen and the UI, and between the view of a camera and the world. Without a canvas
/// that of the windows is meant.
class CoordinateUtil {
    HALCYON_PLAIN(CoordinateUtil)

    /// The point of the canvas behind which the position lies, and its distance: negative behind the camera.
    /// Without a camera that of the game is meant.
    static Vector3 WorldToCanvasPosition(Vector3 position, Ref<Canvas> canvas = {});
    static Vector3 WorldToCanvasPosition(Ref<Camera> camera, Vector3 position, Ref<Canvas> canvas);

    /// In the rectangle's own coordinates; (0, 0) when the point is not on its plane.
    static Vector2 ScreenPointToLocalPointInRectangle(Ref<RectTransform> rect, Vector2 screenPoint,
                                                      Ref<Canvas> canvas = {});
    static bool IsScreenPointOverArea(Ref<RectTransform> rect, Vector2 screenPoint, Ref<Canvas> canvas = {});
    static Vector2 GetUIMousePosition();  ///< on the canvas of the windows

    // A 2D direction lies on the ground.
    static Vector3 DirectionFromCameraToWorld(Ref<Camera> camera, Vector3 direction);
    static Vector3 DirectionFromCameraToWorld(Ref<Camera> camera, Vector2 direction);
    static Vector3 DirectionFromWorldToCamera(Ref<Camera> camera, Vector3 direction);
    // The same for the camera's yaw alone: what is up on the screen is ahead on the ground.
    static Vector3 DirectionFromCameraToWorldY(Ref<Camera> camera, Vector3 direction);
    static Vector3 DirectionFromCameraToWorldY(Ref<Camera> camera, Vector2 direction);
    static Vector3 DirectionFromWorldToCameraY(Ref<Camera> camera, Vector3 direction);
};

}  // namespace halcyon
