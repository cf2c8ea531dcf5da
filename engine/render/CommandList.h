#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/object/Ptr.h"
#include "engine/render/Batcher.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"

namespace halcyon {

/// Draws that are written down and run at once, outside the cameras. A draw keeps the values that its
/// material has when it is written down.
class CommandList : public Counted {
    HALCYON_CLASS(CommandList, Counted)
public:
    explicit CommandList(std::string name = {}) : m_Name(std::move(name)) {}

    const std::string& GetName() const { return m_Name; }

    /// What follows goes there, over what is there already. None is the screen.
    void SetTarget(Ptr<RenderTexture> target);
    void ClearTarget(bool depth, bool color, Color background);
    void SetViewProjection(const Matrix4& view, const Matrix4& projection);
    void DrawMesh(Ptr<Mesh> mesh, const Matrix4& toWorld, Ptr<Material> material, int subMesh = 0);

    /// Draws it all and leaves the list empty.
    void Run();
    void Clear() { m_Steps.clear(); }

private:
    struct Step {
        Ptr<RenderTexture> target;
        View view;
        DrawList draws;
        std::vector<Ptr<Mesh>> meshes;
        std::vector<Ptr<Material>> materials;
    };
    Step& StepForNewDraws();

    std::string m_Name;
    std::vector<Step> m_Steps;
};

}  // namespace halcyon
