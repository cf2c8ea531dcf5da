/*
 * Answers for bounds and draw items by asking the mesh; without one the bounds are the default and
 * nothing is drawn.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {

// The mesh's box is in its own space, so each call transforms it anew.
Bounds MeshRenderer::GetBounds() {
    return m_Mesh ? m_Mesh->GetBounds().Transformed(OwnTransform().GetLocalToWorld()) : Bounds{};
}

void MeshRenderer::AddItems(DrawList& list, DrawItem& item) {
    if (m_Mesh) m_Mesh->AddItems(list, item, m_Materials);
}

HALCYON_DESCRIBE(MeshRenderer) {
    type.Stored("mesh", &MeshRenderer::m_Mesh)
        .Property("mesh", &MeshRenderer::GetMesh, &MeshRenderer::SetMesh);
}

}  // namespace halcyon
