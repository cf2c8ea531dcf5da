#include "ui/adapt/ContentScaleFitter.h"

#include <algorithm>

#include "engine/layout/Layout.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Canvas.h"

namespace halcyon {

void ContentScaleFitter::Scale(float factor) {
    const Vector3 scale = m_OriginScale * factor;
    if (scale == GetTransform()->GetLocalScale()) return;
    GetTransform()->SetLocalScale(scale);
    if (RectTransform* rect = GetTransform()->AsRect()) Layout::MarkForRebuild(*rect);
}

void ContentScaleFitter::OnLateFrame() {
    const Canvas* canvas = m_IsDirty ? Canvas::Above(GetObject().Get()) : nullptr;
    if (!canvas) return;
    m_IsDirty = false;
    const float width = canvas->GetSize().x / m_Reference.x, height = canvas->GetSize().y / m_Reference.y;
    Scale(m_Mode == ContentScaleMode::Expand ? std::max(width, height)
                                             : LerpUnclamped(width, height, m_Match));
}
void ContentScaleFitter::OnDisabled() {
    Scale(1);
}

HALCYON_DESCRIBE(ContentScaleFitter) {
    type.Stored("Match", &ContentScaleFitter::m_Match)
        .Stored("m_ReferenceResolution", &ContentScaleFitter::m_Reference)
        .Stored("m_ScaleMode", &ContentScaleFitter::m_Mode)
        .Stored("m_OriginScale", &ContentScaleFitter::m_OriginScale);
}

}  // namespace halcyon
