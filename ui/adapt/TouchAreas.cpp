#include "engine/object/ClassBuilder.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

/// Takes touches over its rectangle and draws nothing.
class XUINonDrawingGraphic final : public Graphic {
    HALCYON_CLASS(XUINonDrawingGraphic, Graphic)
protected:
    void BuildMesh(GraphicMesh& mesh) override { mesh.Clear(); }
};
HALCYON_DESCRIBE(XUINonDrawingGraphic) {}

/// Takes touches over its rectangle; nobody sees it unless it gets a colour.
class RayCastArea final : public Graphic {
    HALCYON_CLASS(RayCastArea, Graphic)
protected:
    void OnCreated() override { SetColor({0, 0, 0, 0}); }
};
HALCYON_DESCRIBE(RayCastArea) {}

}  // namespace halcyon
