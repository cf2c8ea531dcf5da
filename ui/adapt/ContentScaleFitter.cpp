#include <algorithm>

#include "engine/layout/Layout.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Component.h"
#include "engine/ui/Canvas.h"

namespace halcyon {

/// It covers the canvas, or follows its width or height, or a mixture.
HALCYON_ENUM_AS(ContentScaleMode, "ContentScaleFitter.ScaleMode", Expand, MatchWidthOrHeight)

/// Scales its object as the canvas is larger or smaller than the reference.
class ContentScaleFitter final : public Component {
    HALCYON_CLASS(ContentScaleFitter, Component)
protected:
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    void Scale(float factor);

    ContentScaleMode m_Mode = ContentScaleMode::MatchWidthOrHeight;
    float m_Match = 1;  // 0 is the width, 1 the height
    Vector2 m_Reference{1920, 1080};
    Vector3 m_OriginScale{1, 1, 1};
    Vector2 m_CanvasSize;  // for which it is scaled now
};

void ContentScaleFitter::Scale(float factor) {
    const Vector3 scale = m_OriginScale * factor;
    if (scale == GetTransform()->GetLocalScale()) return;
    GetTransform()->SetLocalScale(scale);
    Layout::MarkForRebuild(*this);
}

void ContentScaleFitter::OnLateFrame() {
    const Canvas* canvas = Canvas::Above(GetObject().Get());
    const Vector2 size = canvas ? canvas->GetSize() : m_CanvasSize;
    if (std::exchange(m_CanvasSize, size) == size) return;
    const float width = size.x / m_Reference.x, height = size.y / m_Reference.y;
    Scale(m_Mode == ContentScaleMode::Expand ? std::max(width, height)
                                             : LerpUnclamped(width, height, m_Match));
}
void ContentScaleFitter::OnDisabled() {
    m_CanvasSize = {};
    Scale(1);
}

HALCYON_DESCRIBE(ContentScaleFitter) {
    type.Setting("Match", &ContentScaleFitter::m_Match)
        .Stored("m_ReferenceResolution", &ContentScaleFitter::m_Reference)
        .Stored("m_ScaleMode", &ContentScaleFitter::m_Mode)
        .Stored("m_OriginScale", &ContentScaleFitter::m_OriginScale);
}

}  // namespace halcyon
