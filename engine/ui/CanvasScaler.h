#pragma once

#include "engine/ui/Canvas.h"

namespace halcyon {

/// Scales the overlay canvas on its object with the screen, so that UI laid out for the reference resolution
/// fits others.
class CanvasScaler : public Component {
    HALCYON_CLASS(CanvasScaler, Component)
public:
    Vector2 GetReferenceResolution() const { return m_ReferenceResolution; }
    void SetReferenceResolution(Vector2 resolution) { m_ReferenceResolution = resolution; }
    /// 0: the canvas is as wide as the reference; 1: as high; between them a mixture.
    float GetMatch() const { return m_Match; }
    void SetMatch(float match) { m_Match = match; }

    /// Once a frame and when it is enabled. To choose the match for the screen, override it and call this.
    virtual void UpdateScale();

protected:
    void OnEnabled() override { UpdateScale(); }

private:
    Vector2 m_ReferenceResolution{1920, 1080};
    float m_Match = 0;
};

}  // namespace halcyon
