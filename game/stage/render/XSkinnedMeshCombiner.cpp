/*
 * Builds one skinned mesh out of many skinned and plain parts. The searches fill the lists of
 * parts and bones; CombineObject feeds the parts to a Combination, which gathers sub-meshes,
 * weights and bind poses, optionally packs the textures into an atlas and then makes the mesh.
 * Only after all that has succeeded are the parts switched off and the renderer replaced.
 * RevertRender undoes this with the same lists, so these must still be those of the last combine.
 */
#include "game/stage/render/XSkinnedMeshCombiner.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/CombineMeshes.h"
#include "engine/render/TexturePacker.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

/// The parts of one combine, gathered without touching them.
class Combination {
public:
    void Add(SkinnedMeshRenderer& part);
    void Add(MeshRenderer& part, const Transform& root);  ///< it hangs on its own object, as on a bone

    Ptr<Material> PackAtlas();
    Ptr<Mesh> MakeMesh(bool merges);
    std::vector<Ptr<Material>> TakeOwnMaterials() const;

    std::vector<Ref<Transform>> plainBones;

private:
    static constexpr int kNoBone = -1;

    std::vector<Renderer*> m_Parts;
    // One entry for each sub-mesh, in the order of the parts. PackAtlas relies on that order to
    // pair entries with pictures.
    std::vector<CombineEntry> m_Entries;
    // In step with the combiner's list of bones, where the sub-meshes of a skinned part share theirs.
    std::vector<BoneWeight> m_Weights;
    std::vector<Matrix4> m_BindPoses;
};

void Combination::Add(SkinnedMeshRenderer& part) {
    const Ptr<Mesh>& mesh = part.GetMesh();
    if (!mesh) throw Error(part.ToString() + " has no mesh");
    m_Parts.push_back(&part);

    // The bones of this part begin behind those of all earlier parts, so its own indices have to
    // be moved up by first.
    const int first = int(m_BindPoses.size()), count = int(part.GetBones().size());
    m_BindPoses.insert(m_BindPoses.end(), mesh->GetBindPoses().begin(), mesh->GetBindPoses().end());
    // Brings the poses to exactly one for each bone of the part, whether the mesh has too few or
    // too many. Otherwise the next part would begin at a wrong index.
    m_BindPoses.resize(std::size_t(first + count));
    std::vector<BoneWeight> weights = mesh->GetBoneWeights();
    // Vertices without weights get the index count, which is one past the last bone, so the loop
    // below marks them as having none. With first = 10 and count = 3, bone 2 becomes 12 and bone 3
    // becomes kNoBone.
    weights.resize(mesh->GetVertices().size(), {.bones = {count, count, count, count}});
    for (BoneWeight& weight : weights)
        for (int& bone : weight.bones)
            bone = bone < count ? first + bone : kNoBone;

    for (int subMesh = 0; subMesh < mesh->GetSubMeshCount(); ++subMesh) {
        m_Entries.push_back({mesh, subMesh, {}});
        // Each sub-mesh enters the combined mesh with all vertices of its mesh, so the weights are
        // repeated: 100 vertices in 2 sub-meshes add 200.
        m_Weights.insert(m_Weights.end(), weights.begin(), weights.end());
    }
}

void Combination::Add(MeshRenderer& part, const Transform& root) {
    const Ptr<Mesh>& mesh = part.GetMesh();
    if (!mesh) throw Error(part.ToString() + " has no mesh");
    m_Parts.push_back(&part);

    const Ref<Transform> node = part.GetTransform();
    for (int subMesh = 0; subMesh < mesh->GetSubMeshCount(); ++subMesh) {
        // Moves the vertices from the part's own space into that of the root, where the combined
        // mesh lives.
        m_Entries.push_back({mesh, subMesh, root.GetWorldToLocal() * node->GetLocalToWorld()});
        // The index is that of the pose pushed on the next line, so the two must stay in this
        // order.
        m_Weights.insert(m_Weights.end(), mesh->GetVertices().size(), {.bones = {int(m_BindPoses.size())}});
        // The inverse of the entry's matrix. At the moment of combining, the node's movement and
        // this pose cancel out and the vertices stay where they were; later they follow the node.
        m_BindPoses.push_back(node->GetWorldToLocal() * root.GetLocalToWorld());
        // One bone for each sub-mesh, even though the node is the same, because each has pushed a
        // pose of its own.
        plainBones.push_back(node);
    }
}

/// Each entry gets a copy of its mesh that points to its picture in the atlas.
Ptr<Material> Combination::PackAtlas() {
    const int mainTexture = PropertyId(XSkinnedMeshCombiner::COMBINE_DIFFUSE_TEXTURE);
    Ptr<Shader> shader;
    std::vector<Ptr<Sprite>> pictures;
    for (Renderer* part : m_Parts)
        for (const Ptr<Material>& material : part->GetSharedMaterials()) {
            // The first material decides the shader of the whole result; if it is null, the
            // standard one does.
            if (!shader) shader = (material ? material : Material::Standard())->GetShader();
            const Ptr<Texture> texture = material ? material->GetTexture(mainTexture) : nullptr;
            // A missing material or texture still gets a small picture, so that the later ones
            // keep their places.
            pictures.push_back(Make<Sprite>(texture ? texture : Make<Texture>(Picture(4, 4)), Rect{}));
        }
    // The loop below reads one place for each entry and would otherwise run past the end of the
    // list.
    if (pictures.size() < m_Entries.size()) throw Error("an atlas needs a material for each sub-mesh");

    const auto [atlas, places] = PackSprites(pictures, 0, XSkinnedMeshCombiner::COMBINE_TEXTURE_MAX);
    atlas->DropReadableCopy();
    for (std::size_t i = 0; i < m_Entries.size(); ++i) {
        const Rect place = places[i];
        // A copy for each entry, even if two share a mesh: their pictures lie at different places,
        // and the part's own mesh must keep its coordinates.
        Mesh::Geometry geometry = m_Entries[i].mesh->GetGeometry();
        // Expects coordinates from 0 to 1. At place.x = 0.5 and width 0.25, u = 0.5 becomes 0.625
        // and u = 1 becomes 0.75; anything beyond that would reach into a neighbouring picture.
        for (Vertex& vertex : geometry.vertices)
            vertex.uv = {place.x + vertex.uv.x * place.width, place.y + vertex.uv.y * place.height};
        m_Entries[i].mesh = Make<Mesh>();
        m_Entries[i].mesh->SetGeometry(std::move(geometry));
    }

    const auto material = Make<Material>(shader);
    material->SetTexture(mainTexture, atlas);
    material->SetFloat(PropertyId("_Diffuse_MaskON"), 0);
    return material;
}

// To be called once, as it gives its weights and poses away, and after PackAtlas, which exchanges
// the meshes of the entries. The index for vertices without a bone is known only now that all
// parts are in: with 12 poses it is 12, and the extra pose makes them 13.
Ptr<Mesh> Combination::MakeMesh(bool merges) {
    // A last pose, beyond all bones, for the vertices that have none: they stay where they are.
    for (BoneWeight& weight : m_Weights)
        std::ranges::replace(weight.bones, kNoBone, int(m_BindPoses.size()));
    m_BindPoses.emplace_back();
    const Ptr<Mesh> mesh = CombineMeshes(m_Entries, merges);
    mesh->SetSkin(std::move(m_Weights), std::move(m_BindPoses));
    return mesh;
}

std::vector<Ptr<Material>> Combination::TakeOwnMaterials() const {
    std::vector<Ptr<Material>> materials;
    // GetMaterials gives each part materials of its own, which does touch the part. CombineObject
    // therefore calls this only once the mesh is made.
    for (Renderer* part : m_Parts)
        for (const Ptr<Material>& material : part->GetMaterials())
            materials.push_back(material);
    return materials;
}

void RemoveRenderer(const SceneObject& object) {
    // Destroyed at once and not at the end of the frame, so that CombineObject can add the new
    // renderer right after it.
    if (const Ref<SkinnedMeshRenderer> renderer = object.GetComponent<SkinnedMeshRenderer>())
        renderer->DestroyNow();
}

}  // namespace

// ---- Searching ----

void XSkinnedMeshCombiner::GetSkinnedMeshList() {
    m_SkinnedMeshList = GetObject()->GetComponentsInChildren<SkinnedMeshRenderer>(true);
}

void XSkinnedMeshCombiner::GetMeshRenderList() {
    m_MeshRenderList = GetObject()->GetComponentsInChildren<MeshRenderer>(true);
}

void XSkinnedMeshCombiner::GetAllRenderList() {
    m_RenderList = GetObject()->GetComponentsInChildren<Renderer>(true);
}

void XSkinnedMeshCombiner::SortSkinnedMeshList() {
    std::erase(m_SkinnedMeshList, nullptr);
}

void XSkinnedMeshCombiner::GetBoneList() {
    SortSkinnedMeshList();
    // Starting anew also drops the bones of plain parts that the last combine appended.
    m_BoneList.clear();
    // The parts may bring skeletons of their own; their bones are replaced by the nodes of the
    // same name below this object. A bone that two parts use is listed for each of them, as their
    // poses are.
    for (const Ref<SkinnedMeshRenderer>& part : m_SkinnedMeshList)
        for (const Ref<Transform>& bone : part->GetBones())
            if (const Ref<Transform> node =
                    bone ? GetTransform()->FindDeep(bone->GetObject()->GetName()) : nullptr)
                m_BoneList.push_back(node);
}

/// The one on its own object is an earlier result, which stays until there is a new one.
void XSkinnedMeshCombiner::FindSkinnedParts() {
    GetSkinnedMeshList();
    std::erase(m_SkinnedMeshList, GetComponent<SkinnedMeshRenderer>());
    GetBoneList();
}

// ---- Combining ----

void XSkinnedMeshCombiner::CombineAll() {
    XLogger::Guard([this] {
        FindSkinnedParts();
        GetMeshRenderList();
        CombineObject(GetObject(), true);
    });
}

void XSkinnedMeshCombiner::CombineMeshOnly() {
    FindSkinnedParts();
    CombineObject(GetObject(), false);
}

void XSkinnedMeshCombiner::CombineObject(Ref<SceneObject> skeleton, bool intoAtlas) {
    if (!skeleton) throw Error("the combined mesh needs an object");
    Combination parts;
    // Skinned parts go first, because the bones of the plain ones are appended behind m_BoneList
    // further down.
    for (const Ref<SkinnedMeshRenderer>& part : m_SkinnedMeshList)
        if (part) parts.Add(*part);
    for (const Ref<MeshRenderer>& part : m_MeshRenderList)
        if (part) parts.Add(*part, *GetTransform());
    const Ptr<Material> atlas = intoAtlas ? parts.PackAtlas() : nullptr;
    const Ptr<Mesh> mesh = parts.MakeMesh(intoAtlas);

    // Nothing fails from here on.
    const std::vector<Ptr<Material>> materials = intoAtlas ? std::vector{atlas} : parts.TakeOwnMaterials();
    // Appends to the list, so GetBoneList has to run before another combine. CombineAll and
    // CombineMeshOnly see to that through FindSkinnedParts.
    m_BoneList.insert(m_BoneList.end(), parts.plainBones.begin(), parts.plainBones.end());
    SetPartsEnabled(false);
    RemoveRenderer(*skeleton);
    const Ref<SkinnedMeshRenderer> combined = skeleton->AddComponent<SkinnedMeshRenderer>();
    combined->SetMesh(mesh);
    combined->SetBones(m_BoneList);
    combined->SetSharedMaterials(materials);
    Log::Line(Format("combine {0}", intoAtlas));
}

void XSkinnedMeshCombiner::RevertRender() {
    RemoveRenderer(*GetObject());
    SetPartsEnabled(true);
}

void XSkinnedMeshCombiner::SetPartsEnabled(bool isEnabled) {
    // Parts may have been destroyed since the search, and these are passed over.
    for (const Ref<SkinnedMeshRenderer>& part : m_SkinnedMeshList)
        if (part) part->SetEnabled(isEnabled);
    for (const Ref<MeshRenderer>& part : m_MeshRenderList)
        if (part) part->SetEnabled(isEnabled);
}

HALCYON_DESCRIBE(XSkinnedMeshCombiner) {
    using Self = XSkinnedMeshCombiner;
    // Scripts that are shared with the artists' tools call these; in the client there is nothing to do.
    for (const char* name : {"ModifyTextureImporter", "ModifyFbxImporter", "CombineTexture"})
        type.Extension(
            name, [](Self&, const Value&) {}, Value());
    type.Constant("COMBINE_TEXTURE_MAX", COMBINE_TEXTURE_MAX)
        .Constant("COMBINE_DIFFUSE_TEXTURE", COMBINE_DIFFUSE_TEXTURE)
        .Method("CombineAll", &Self::CombineAll)
        .Method("CombineMeshOnly", &Self::CombineMeshOnly)
        .Method("RevertRender", &Self::RevertRender)
        .Method("GetSkinnedMeshList", &Self::GetSkinnedMeshList)
        .Method("GetMeshRenderList", &Self::GetMeshRenderList)
        .Method("GetAllRenderList", &Self::GetAllRenderList)
        .Method("GetBoneList", &Self::GetBoneList)
        .Method("SortSkinnedMeshList", &Self::SortSkinnedMeshList)
        .Method("CombineObject", &Self::CombineObject)
        .ReadOnly("m_SkinnedMeshList", &Self::m_SkinnedMeshList)
        .ReadOnly("m_MeshRenderList", &Self::m_MeshRenderList)
        .ReadOnly("m_RenderList", &Self::m_RenderList)
        .ReadOnly("m_BoneList", &Self::m_BoneList);
}

}  // namespace halcyon
