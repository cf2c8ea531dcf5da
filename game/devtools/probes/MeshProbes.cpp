// Each tells something of the mesh that its object shows.

#include "engine/core/Format.h"
#include "engine/gui/DebugDraw.h"
#include "engine/gui/Gui.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "framework/modules/Need.h"

namespace halcyon {
namespace {

// Null stands for both a missing renderer and a renderer without a mesh. The pointer is only
// borrowed, so callers look it up again at each use and do not keep it.
Mesh* FindMesh(const Component& probe) {
    const Ref<MeshRenderer> renderer = probe.GetComponent<MeshRenderer>();
    return renderer ? renderer->GetMesh().Get() : nullptr;
}

}  // namespace

class TestMesh final : public Component {
    HALCYON_CLASS(TestMesh, Component)
protected:
    // The renderer is looked up once. One that is added to the object later is not seen.
    void OnCreated() override { m_Renderer = GetComponent<MeshRenderer>(); }
    void OnGui() override {
        if (!m_Renderer) return;
        // The mesh is read anew at each call, so an exchanged one shows at once. Without a mesh
        // the lines still appear, with counts of 0.
        const Ptr<Mesh>& mesh = m_Renderer->GetMesh();
        Line("position", GetTransform()->GetPosition());
        Line("scale", GetTransform()->GetLocalScale());
        Line("enabled", m_Renderer->IsEnabled());
        Line("vertexCount", mesh ? mesh->GetVertexCount() : 0);
        Line("subMeshCount", mesh ? mesh->GetSubMeshCount() : 0);
    }

private:
    static void Line(std::string_view name, const FormatArgument& value) {
        Gui::Label(Format("Render.{0}:{1}", name, value), {.fontSize = 18, .color = {0, 1, 0, 1}});
    }

    Ref<MeshRenderer> m_Renderer;
};

HALCYON_DESCRIBE(TestMesh) {}

/// A red box around it, which does not turn with the object.
class ShowBounds final : public Component {
    HALCYON_CLASS(ShowBounds, Component)
public:
    void RecalculateBounds() {
        // A mesh is required here, whereas OnLateFrame quietly draws nothing without one.
        Mesh& mesh = Need(FindMesh(*this), "a mesh");
        // The box starts out empty and grows by each vertex. It is stored in the mesh itself,
        // where OnLateFrame reads it.
        Bounds bounds;
        for (const Vertex& vertex : mesh.GetVertices())
            bounds.Add(vertex.position);
        if (!bounds.IsEmpty()) mesh.SetBounds(bounds);  // one that cannot be read keeps its own
    }

protected:
    void OnLateFrame() override {
        const Mesh* mesh = FindMesh(*this);
        if (!mesh || mesh->GetBounds().IsEmpty()) return;
        const Vector3 scale = GetTransform()->GetLocalScale();
        const auto scaled = [&](Vector3 v) { return Vector3(v.x * scale.x, v.y * scale.y, v.z * scale.z); };
        // Both values are written anew whenever a box is drawn, so m_Expand is the only setting
        // here that shapes it. Extents are half sizes, and m_Expand is added before the scale:
        // extents of 1, an expansion of 1 and a scale of 2 give a size of (2 + 1) * 2 = 6.
        m_Center = scaled(mesh->GetBounds().Center());
        m_Size = scaled(mesh->GetBounds().Extents() * 2 + m_Expand);
        DebugDraw::WireBox(GetTransform()->GetPosition() + m_Center, m_Size, {1, 0, 0, 1});
    }

private:
    Vector3 m_Expand, m_Center, m_Size;
};

HALCYON_DESCRIBE(ShowBounds) {
    type.Setting("m_Expand", &ShowBounds::m_Expand)
        .Setting("m_Center", &ShowBounds::m_Center)
        .Setting("m_Size", &ShowBounds::m_Size)
        .Method("RecalculateBounds", &ShowBounds::RecalculateBounds);
}

class MeshTest final : public Component {
    HALCYON_CLASS(MeshTest, Component)
public:
    /// Logs whether it can be read, and its vertices.
    void printMesh() {
        const std::vector<Vertex>& vertices = Need(FindMesh(*this), "a mesh").GetVertices();
        // An empty list is what counts as not readable. The loop below then adds nothing, and the
        // log gets the name and this verdict alone.
        std::string text = GetObject()->GetName() + (vertices.empty() ? " mesh 不可读" : " mesh 可读");
        for (std::size_t i = 0; i < vertices.size(); ++i)
            text += Format("{0}{1}\n", i, vertices[i].position);
        XLogger::LogError(text);
    }
};

HALCYON_DESCRIBE(MeshTest) {
    type.Method("printMesh", &MeshTest::printMesh);
}

}  // namespace halcyon
