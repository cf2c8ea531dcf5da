#pragma once

#include <string>
#include <vector>

#include "engine/skeleton/SkeletonMeshRenderer.h"
#include "engine/skeleton/SkeletonPlayer.h"

namespace halcyon {

class RenderSeparator;

/// How much of a skeleton goes on while no camera sees it. Tracks: time and notices, but no pose and no mesh.
HALCYON_ENUM(SkeletonUpdateMode, Nothing, Tracks, Full)

/// An animated skeleton in the world; it lies in the x-y plane of its object.
class SkeletonRenderer : public SkeletonMeshRenderer, public SkeletonPlayer {
    HALCYON_CLASS(SkeletonRenderer, SkeletonMeshRenderer)
public:
    SkeletonUpdateMode GetUpdateMode() const { return m_UpdateMode; }
    void SetUpdateMode(SkeletonUpdateMode whileInvisible) { m_UpdateMode = whileInvisible; }

    /// Each begins a new part for a RenderSeparator beside it. Unknown names are passed over.
    const std::vector<std::string>& GetSeparatorSlots() const { return m_SeparatorSlots; }
    void SetSeparatorSlots(const std::vector<std::string>& names) { m_SeparatorSlots = names; }

    float GetUnitLength() const override { return 1 / kSkeletonUnitsPerWorldUnit; }

protected:
    Shown GetShown() override;
    void OnFrame() override;
    void OnDestroyed() override { Silence(); }

private:
    friend class RenderSeparator;

    Ref<RenderSeparator> m_Separator;  // beside it, once that has run
    SkeletonUpdateMode m_UpdateMode = SkeletonUpdateMode::Full;
    std::vector<std::string> m_SeparatorSlots;
};

}  // namespace halcyon
