/*
 * Gives the mesh renderer the slots to show and, each frame, decides whether the player steps with
 * a pose, without one or not at all.
 */
#include "engine/skeleton/SkeletonRenderer.h"

#include "engine/object/ClassBuilder.h"
#include "engine/script/Mixin.h"
#include "engine/skeleton/RenderSeparator.h"

namespace halcyon {

SkeletonRenderer::Shown SkeletonRenderer::GetShown() {
    Skeleton& skeleton = *GetSkeleton();
    const bool isInParts = m_Separator && m_Separator->IsEnabled();
    // The range is empty while an enabled separator shows the slots in parts.
    return {&skeleton, {0, isInParts ? 0 : skeleton.GetSlotCount()}};
}

void SkeletonRenderer::OnFrame() {
    // In parts, this object shows no slots of its own, so being seen through the separator counts
    // as well.
    if (m_UpdateMode == SkeletonUpdateMode::Full || WasSeen() || (m_Separator && m_Separator->WasSeen()))
        Step(true);
    else if (m_UpdateMode == SkeletonUpdateMode::Tracks)
        Step(false);
}

HALCYON_DESCRIBE(SkeletonRenderer) {
    DescribePlayer(type)
        .Stored("updateMode", &SkeletonRenderer::m_UpdateMode)
        .Stored("separatorSlots", &SkeletonRenderer::m_SeparatorSlots)
        .Property("updateMode", &SkeletonRenderer::GetUpdateMode, &SkeletonRenderer::SetUpdateMode)
        .Property("separatorSlots", &SkeletonRenderer::GetSeparatorSlots,
                  &SkeletonRenderer::SetSeparatorSlots);
}

}  // namespace halcyon
