#pragma once

#include <vector>

#include "engine/skeleton/SkeletonMeshRenderer.h"

namespace halcyon {

class RenderSeparator;

/// One part of a separated skeleton, on an object of its own below it.
class SkeletonPart : public SkeletonMeshRenderer {
    HALCYON_CLASS(SkeletonPart, SkeletonMeshRenderer)
protected:
    Shown GetShown() override;

private:
    friend class RenderSeparator;
    Ref<RenderSeparator> m_Separator;
};

/// Draws the skeleton beside it in parts, so that other things can stand between them: n separator slots give
/// n + 1 parts, each with its own layer, order and property block. While it is off, the skeleton draws whole.
class RenderSeparator : public Component {
    HALCYON_CLASS(RenderSeparator, Component)
public:
    /// From back to front. Missing ones are made now: on the skeleton's layer and sorting layer, at the base
    /// order and a step more for each.
    const std::vector<Ref<SkeletonPart>>& GetParts();
    bool WasSeen() const;

    int baseOrder = 0, orderStep = 5;

protected:
    void OnEnabled() override { GetParts(); }
    void OnFrame() override { GetParts(); }
    void OnDestroyed() override;

private:
    friend class SkeletonPart;

    std::vector<Ref<SkeletonPart>> m_Parts;
};

}  // namespace halcyon
