#pragma once

#include <vector>

#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace halcyon {

/// Merges the parts of a model below it into one skinned renderer on its own object, and switches them off.
///
/// The parts' meshes are never changed, and a combine that fails changes nothing that is seen. What a combine
/// makes goes with its renderer.
class XSkinnedMeshCombiner final : public Component {
    HALCYON_CLASS(XSkinnedMeshCombiner, Component)
public:
    static constexpr int COMBINE_TEXTURE_MAX = 2048;  ///< a side of the atlas
    static constexpr const char* COMBINE_DIFFUSE_TEXTURE = "_MainTex";

    void CombineAll();       ///< with one material and an atlas; a failure is logged
    void CombineMeshOnly();  ///< with all materials; of the plain meshes only those that were searched before
    void RevertRender();

    // The steps. Searches fill the lists, in the order of the hierarchy and with inactive objects too.
    void GetSkinnedMeshList();
    void GetMeshRenderList();
    void GetAllRenderList();
    void GetBoneList();          ///< those of each skinned part, by name; one that is not found is left out
    void SortSkinnedMeshList();  ///< drops those that have gone
    void CombineObject(Ref<SceneObject> skeleton, bool intoAtlas);

private:
    void FindSkinnedParts();
    void SetPartsEnabled(bool isEnabled);

    std::vector<Ref<SkinnedMeshRenderer>> m_SkinnedMeshList;
    std::vector<Ref<MeshRenderer>> m_MeshRenderList;
    std::vector<Ref<Renderer>> m_RenderList;
    std::vector<Ref<Transform>> m_BoneList;
};

}  // namespace halcyon
