#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/render/Frustum.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Component.h"

namespace halcyon {

struct Ray {
    HALCYON_PLAIN(Ray)
    Vector3 origin, direction;
};

/// Looks along the z axis of its object and shows what it sees on the screen or in a texture.
///
/// Screen points are pixels of its target from the lower left, viewport points run from (0, 0) to (1, 1);
/// their z is the distance along the view in world units, negative behind the camera.
class Camera : public Component {
    HALCYON_CLASS(Camera, Component)
public:
    /// Those that run, in the order in which they draw: textures before the screen, then by depth.
    static const std::vector<Camera*>& GetAll();

    bool IsOrthographic() const { return m_IsOrthographic; }
    void SetOrthographic(bool isOrthographic) { m_IsOrthographic = isOrthographic; }
    float GetOrthographicSize() const { return m_OrthographicSize; }  ///< half the height of the view
    void SetOrthographicSize(float size) { m_OrthographicSize = size; }
    float GetFieldOfView() const { return m_FieldOfView; }  ///< vertical, in degrees
    void SetFieldOfView(float degrees) { m_FieldOfView = degrees; }
    float GetNear() const { return m_Near; }
    float GetFar() const { return m_Far; }
    void SetFar(float distance) { m_Far = distance; }

    int GetCullingMask() const { return m_CullingMask; }  ///< a bit for each layer that it shows
    void SetCullingMask(int mask) { m_CullingMask = mask; }
    float GetDepth() const { return m_Depth; }  ///< a higher one draws later
    void SetDepth(float depth) { m_Depth = depth; }
    const Ptr<RenderTexture>& GetTarget() const { return m_Target; }  ///< none: the screen
    void SetTarget(Ptr<RenderTexture> target) { m_Target = std::move(target); }
    /// Off: draws over what the cameras before it have drawn.
    bool ClearsColor() const { return m_ClearsColor; }
    void SetClearsColor(bool clears) { m_ClearsColor = clears; }
    Color GetBackground() const { return m_Background; }
    void SetBackground(Color color) { m_Background = color; }
    /// Which of the RenderPipeline's paths draws it. A change during its drawing counts from the next one on.
    int GetRenderer() const { return m_Renderer; }
    void SetRenderer(int index) { m_Renderer = index; }
    bool SmoothsEdges() const { return m_SmoothsEdges; }
    void SetSmoothsEdges(bool smooths) { m_SmoothsEdges = smooths; }
    /// How far the picture has moved since the last call, in viewport units. Each drawing calls it.
    Vector2 TakeMotion();

    Vector2 GetTargetSize() const;  ///< in pixels
    Matrix4 GetView() const;
    /// In place of the view that follows from its transform, until ResetView.
    void SetView(const Matrix4& view) { m_View = view; }
    void ResetView() { m_View.reset(); }
    Matrix4 GetProjection() const;
    Frustum GetFrustum() const { return Frustum::Of(GetProjection() * GetView()); }

    Vector3 WorldToViewportPoint(Vector3 world) const;
    Vector3 ViewportToWorldPoint(Vector3 viewport) const;
    Vector3 WorldToScreenPoint(Vector3 world) const;
    Vector3 ScreenToWorldPoint(Vector3 screen) const;
    Ray ScreenPointToRay(Vector2 screen) const;  ///< from the near plane, of length 1

    /// Relative to the camera, in its own axes: lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> GetFarCorners() const;

    /// Draws once, now, also while it is switched off.
    void Render();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void BecomeNothing() override;

private:
    Vector2 HalfSizeAt(float distance) const;

    bool m_IsOrthographic = false;
    float m_OrthographicSize = 5, m_FieldOfView = 60;
    float m_Near = 0.3f, m_Far = 1000;
    int m_CullingMask = -1;
    float m_Depth = 0;
    Ptr<RenderTexture> m_Target;
    bool m_ClearsColor = true;
    Color m_Background;
    int m_Renderer = 0;
    bool m_SmoothsEdges = false;
    std::optional<Matrix4> m_View;
    std::optional<Vector3> m_LookedAt;
};

}  // namespace halcyon
