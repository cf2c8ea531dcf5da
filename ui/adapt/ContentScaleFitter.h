#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// It covers the canvas, or follows its width or height, or a mixture.
HALCYON_ENUM_AS(ContentScaleMode, "ContentScaleFitter.ScaleMode", Expand, MatchWidthOrHeight)

/// Scales its object as the canvas is larger or smaller than the reference.
class ContentScaleFitter final : public Component {
    HALCYON_CLASS(ContentScaleFitter, Component)
protected:
    void OnEnabled() override { m_IsDirty = true; }
    void OnDisabled() override;
    void OnRectChanged() override { m_IsDirty = true; }
    void OnCanvasChanged() override { m_IsDirty = true; }
    void OnLateFrame() override;

private:
    void Scale(float factor);

    ContentScaleMode m_Mode = ContentScaleMode::MatchWidthOrHeight;
    float m_Match = 1;  // 0 is the width, 1 the height
    Vector2 m_Reference{1920, 1080};
    Vector3 m_OriginScale{1, 1, 1};
    bool m_IsDirty = true;
};

}  // namespace halcyon
