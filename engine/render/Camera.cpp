/*
 * Converts points between the world, the viewport and the pixels of a camera's target, and keeps
 * the list of enabled cameras. A conversion goes through the camera's own axes, taken from its
 * object's transform or from a view set by hand, and then scales by the half size of the view at
 * that depth. Screen points are viewport points times the target size. Enabling and disabling feed
 * one static list that is put in order when it is asked for, so a changed depth or target counts
 * from the next request on.
 */
#include "engine/render/Camera.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/object/FieldTypes.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"

namespace halcyon {

// Holds plain pointers and owns nothing, so a camera has to leave through OnDisabled before it is
// destroyed.
static std::vector<Camera*>& RunningCameras() {
    static std::vector<Camera*> cameras;
    return cameras;
}

const std::vector<Camera*>& Camera::GetAll() {
    std::vector<Camera*>& cameras = RunningCameras();
    // Depth counts only between two cameras of a kind: one with a texture at depth 5 still comes
    // before one for the screen at depth -1.
    const auto isBefore = [](const Camera* a, const Camera* b) {
        const bool toTexture = bool(a->m_Target);
        return toTexture != bool(b->m_Target) ? toTexture : a->m_Depth < b->m_Depth;
    };
    // The stable sort leaves cameras of equal rank in the order they already had. Callers get the
    // live list, so enabling or disabling a camera while walking through it invalidates their
    // iterators.
    if (!std::is_sorted(cameras.begin(), cameras.end(), isBefore))
        std::stable_sort(cameras.begin(), cameras.end(), isBefore);
    return cameras;
}

void Camera::OnEnabled() {
    RunningCameras().push_back(this);
}

void Camera::OnDisabled() {
    std::erase(RunningCameras(), this);
}

// With these at zero HalfSizeAt yields zero in either projection, which WorldToViewportPoint
// answers with a zero point, and the empty mask shows no layer.
void Camera::BecomeNothing() {
    m_OrthographicSize = m_FieldOfView = m_Near = m_Far = 0;
    m_CullingMask = 0;
}

// ---- Projection ----

/// Between the camera's own axes and those of its view, which looks along -z.
static Vector3 Mirrored(Vector3 point) {
    return {point.x, point.y, -point.z};
}

Vector2 Camera::GetTargetSize() const {
    if (m_Target) return {float(m_Target->GetWidth()), float(m_Target->GetHeight())};
    return {float(Screen::Width()), float(Screen::Height())};
}

Matrix4 Camera::GetView() const {
    if (m_View) return *m_View;
    // The flip of z comes after the step into local axes, as Mirrored does for single points; the
    // two must agree.
    return Matrix4::Compose({}, {}, {1, 1, -1}) * GetTransform()->GetWorldToLocal();
}

Matrix4 Camera::GetProjection() const {
    const Vector2 size = GetTargetSize();
    if (!m_IsOrthographic) return Matrix4::Perspective(m_FieldOfView, size.x / size.y, m_Near, m_Far);
    const Vector2 half = HalfSizeAt(0);
    return Matrix4::Orthographic(-half.x, half.x, -half.y, half.y, m_Near, m_Far);
}

Vector2 Camera::HalfSizeAt(float distance) const {
    const Vector2 size = GetTargetSize();
    // Dividing by 360 halves the angle and turns it into radians at once. For 60 degrees at
    // distance 10 the half height is 10 * tan(30°), about 5.77, and on a target of 1920 x 1080 the
    // half width is about 10.26. A negative distance gives negative half sizes in perspective.
    const float height = m_IsOrthographic
                             ? m_OrthographicSize
                             : distance * std::tan(m_FieldOfView * std::numbers::pi_v<float> / 360);
    return {height * size.x / size.y, height};
}

Vector3 Camera::WorldToViewportPoint(Vector3 world) const {
    const Vector3 local =
        m_View ? Mirrored(m_View->Point(world)) : GetTransform()->InverseTransformPoint(world);
    const Vector2 half = HalfSizeAt(local.z);
    if (half.x == 0 || half.y == 0) return {};  // in the plane of the camera, or no camera at all
    // Maps -half…half to 0…1: with a half width of 5, a local x of 2.5 becomes (0.5 + 1) / 2 =
    // 0.75.
    return {(local.x / half.x + 1) / 2, (local.y / half.y + 1) / 2, local.z};
}

Vector3 Camera::ViewportToWorldPoint(Vector3 viewport) const {
    // Undoes WorldToViewportPoint. In perspective a z of 0 has no extent, so every x and y lands
    // on the camera's own position; callers need a real distance there.
    const Vector2 half = HalfSizeAt(viewport.z);
    const Vector3 local{(viewport.x * 2 - 1) * half.x, (viewport.y * 2 - 1) * half.y, viewport.z};
    return m_View ? m_View->Inverse().Point(Mirrored(local)) : GetTransform()->TransformPoint(local);
}

Vector3 Camera::WorldToScreenPoint(Vector3 world) const {
    const Vector3 point = WorldToViewportPoint(world);
    return {point.XY() * GetTargetSize(), point.z};
}

Vector3 Camera::ScreenToWorldPoint(Vector3 screen) const {
    const Vector2 size = GetTargetSize();
    return ViewportToWorldPoint({screen.x / size.x, screen.y / size.y, screen.z});
}

Ray Camera::ScreenPointToRay(Vector2 screen) const {
    // Two points on the same pixel give the direction for both projections: rays spread in
    // perspective and run parallel in orthographic. Near and far must differ, or there is no
    // direction to normalize.
    const Vector3 start = ScreenToWorldPoint({screen, m_Near});
    return {start, (ScreenToWorldPoint({screen, m_Far}) - start).Normalized()};
}

std::array<Vector3, 4> Camera::GetFarCorners() const {
    const Vector2 half = HalfSizeAt(m_Far);
    return {{{-half.x, -half.y, m_Far},
             {-half.x, half.y, m_Far},
             {half.x, half.y, m_Far},
             {half.x, -half.y, m_Far}}};
}

// Remembers the world point now in the middle and measures where the current camera sees the one
// remembered before. In an orthographic view of half width 5, a step of 1 to the right puts the
// old point at 0.4, a motion of -0.1. The first call returns zero, and since each call replaces
// the point, a second one without movement in between finds none.
Vector2 Camera::TakeMotion() {
    const Vector3 kMiddle{0.5f, 0.5f, 10};  // the depth matters in perspective only
    const std::optional<Vector3> before = std::exchange(m_LookedAt, ViewportToWorldPoint(kMiddle));
    return before ? WorldToViewportPoint(*before).XY() - kMiddle.XY() : Vector2();
}

void Camera::Render() {
    // Without a current renderer the call does nothing.
    if (FrameRenderer* renderer = FrameRenderer::Current()) renderer->DrawNow(*this);
}

HALCYON_DESCRIBE(Ray) {
    type.Property("origin", &Ray::origin).Property("direction", &Ray::direction);
}

// Stored entries bind the fields themselves while Property entries go through getter and setter,
// which is why names such as target stand in both. The view set by hand and the point that
// TakeMotion remembers are not described.
HALCYON_DESCRIBE(Camera) {
    type.Stored("orthographic", &Camera::m_IsOrthographic)
        .Stored("orthographicSize", &Camera::m_OrthographicSize)
        .Stored("fieldOfView", &Camera::m_FieldOfView)
        .Stored("near", &Camera::m_Near)
        .Stored("far", &Camera::m_Far)
        .Stored("cullingMask", &Camera::m_CullingMask)
        .Stored("depth", &Camera::m_Depth)
        .Stored("target", &Camera::m_Target)
        .Stored("clearsColor", &Camera::m_ClearsColor)
        .Setting("background", &Camera::m_Background)
        .Stored("renderer", &Camera::m_Renderer)
        .Stored("smoothsEdges", &Camera::m_SmoothsEdges)
        .Property("renderer", &Camera::GetRenderer, &Camera::SetRenderer)
        .Property("smoothsEdges", &Camera::SmoothsEdges, &Camera::SetSmoothsEdges)
        .Property("orthographic", &Camera::IsOrthographic, &Camera::SetOrthographic)
        .Property("orthographicSize", &Camera::GetOrthographicSize, &Camera::SetOrthographicSize)
        .Property("fieldOfView", &Camera::GetFieldOfView, &Camera::SetFieldOfView)
        .Property("cullingMask", &Camera::GetCullingMask, &Camera::SetCullingMask)
        .Property("target", &Camera::GetTarget, &Camera::SetTarget)
        .Method("WorldToViewportPoint", &Camera::WorldToViewportPoint)
        .Method("ViewportToWorldPoint", &Camera::ViewportToWorldPoint)
        .Method("WorldToScreenPoint", &Camera::WorldToScreenPoint)
        .Method("ScreenToWorldPoint", &Camera::ScreenToWorldPoint)
        .Method("ScreenPointToRay", &Camera::ScreenPointToRay)
        .Method("Render", &Camera::Render);
}

}  // namespace halcyon
