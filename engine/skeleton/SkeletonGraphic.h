#pragma once

#include "engine/skeleton/SkeletonMesher.h"
#include "engine/skeleton/SkeletonPlayer.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

/// An animated skeleton in the UI; it stands on the pivot of its rectangle. It is drawn like any graphic,
/// with the textures of its images but not their materials.
class SkeletonGraphic : public Graphic, public SkeletonPlayer {
    HALCYON_CLASS(SkeletonGraphic, Graphic)
public:
    SkeletonGraphic() { m_IsAnimated = true; }
    float GetUnitLength() const override { return m_UnitLength; }

protected:
    void OnFrame() override { Step(true); }
    void OnDestroyed() override { Silence(); }
    void OnDrawing(float pixelsPerUnit, bool isAtRest) override;
    void BuildMesh(GraphicMesh& mesh) override;
    void AddItems(DrawList& list, DrawItem& item) const override;

private:
    float m_UnitLength = 0.1f;
    SkeletonMesher m_Mesher;
    halcyon::Mesh::Geometry m_Geometry;
};

}  // namespace halcyon
