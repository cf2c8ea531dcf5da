#pragma once

#include <string>
#include <vector>

#include "engine/render/Batcher.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"

namespace halcyon {

/// Draws and copies that are written down and then run at once. Each keeps the values that its material has
/// when it is written down. Where a target is named, none is the screen. A list used again allocates nothing.
class CommandList : public Counted {
    HALCYON_CLASS(CommandList, Counted)
public:
    explicit CommandList(std::string name = {}) : m_Name(std::move(name)) {}

    /// An empty one from the pool, to which it returns when nobody holds it any more.
    static Ptr<CommandList> Take(std::string_view name);
    const std::string& GetName() const { return m_Name; }

    /// What follows goes there, over what is there already.
    void SetTarget(Ptr<RenderTexture> target);
    void ClearTarget(bool depth, bool color, Color background);
    void SetViewProjection(const Matrix4& view, const Matrix4& projection);
    void DrawMesh(Ptr<Mesh> mesh, const Matrix4& toWorld, Ptr<Material> material, int subMesh = 0);

    /// Stretches the source over the whole target, which may be the same: plainly, or as the _MainTex of one
    /// pass of a material. Target and view of the draws stay.
    void Copy(Ptr<Texture> source, Ptr<RenderTexture> target, Ptr<Material> material = nullptr, int pass = 0);

    /// Does it all and leaves the list empty.
    void Run();
    void Clear();

private:
    struct Step {
        Ptr<RenderTexture> target;
        View view;
        std::size_t firstDraw = 0, drawCount = 0;
        bool isCopy = false;
        Ptr<Texture> source;
    };
    struct Draw {
        Ptr<Mesh> mesh;
        int subMesh = 0;
        Matrix4 toWorld;
        Material* material = nullptr;
    };
    Step& StepForDraws();
    Step& EmptyStep();
    Material* Snapshot(const Material& material);
    void Run(const Step& step, Batcher& batcher);

    std::string m_Name;
    Ptr<RenderTexture> m_Target;
    Matrix4 m_ViewProjection;
    std::vector<Step> m_Steps;
    std::vector<Draw> m_Draws;
    std::vector<Ptr<Material>> m_Snapshots;  // kept for the next use
    std::size_t m_UsedSnapshots = 0;
    DrawList m_List;
};

}  // namespace halcyon
