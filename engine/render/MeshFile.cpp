/*
 * Turns parsed mesh data into a Mesh. ReadFields fills a plain MeshFile by the descriptions at the
 * end, then ReadMesh checks it and hands it over part by part. The order counts: vertices go
 * first, because setting them drops triangles and bone weights, and the bounds go last, because
 * they hold only when set after the vertices.
 */
#include "engine/render/MeshFile.h"

#include <cmath>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Mesh.h"

namespace halcyon {

struct MeshFileBone {
    HALCYON_PLAIN(MeshFileBone)
    Vector3 position, scale{1, 1, 1};
    Quaternion rotation;
};

struct MeshFile {
    HALCYON_PLAIN(MeshFile)
    std::vector<Vector3> vertices, bounds;
    std::vector<Vector2> uv;
    std::vector<Color> colors;
    std::vector<std::vector<std::uint32_t>> subMeshes;
    std::vector<MeshFileBone> bones;
    std::vector<std::vector<float>> weights;
};

static std::vector<Vertex> VerticesOf(const MeshFile& file) {
    // Checked up front, since the loop below reads both lists with the vertex's index.
    for (const std::size_t count : {file.uv.size(), file.colors.size()})
        if (count != 0 && count != file.vertices.size())
            throw Error("\"uv\" and \"colors\" have one entry for each vertex, or none");
    std::vector<Vertex> vertices;
    for (std::size_t i = 0; i < file.vertices.size(); ++i)
        vertices.push_back({file.vertices[i], file.uv.empty() ? Vector2() : file.uv[i],
                            file.colors.empty() ? Color32() : Color32(file.colors[i])});
    return vertices;
}

static BoneWeight WeightOf(const std::vector<float>& pairs, std::size_t boneCount) {
    BoneWeight weight;
    // Eight numbers are the most that fit: four bones with a share each.
    if (pairs.empty() || pairs.size() % 2 || pairs.size() > 2 * weight.bones.size())
        throw Error("a vertex's weights are one to four pairs of bone and share");
    float sum = 0;
    for (std::size_t i = 0; i < pairs.size() / 2; ++i) {
        const float bone = pairs[2 * i], share = pairs[2 * i + 1];
        // Put as a negated range so that NaN fails too. With no bones at all, no number passes.
        if (!(bone >= 0 && bone < float(boneCount))) throw Error("a weight names a bone that is not there");
        if (!(share > 0 && std::isfinite(share))) throw Error("a share is above 0");
        weight.bones[i] = int(bone);
        sum += weight.weights[i] = share;
    }
    // The sum is above 0 because each share is. Shares of 1 and 3 become 0.25 and 0.75; slots
    // without a pair stay at 0.
    for (float& share : weight.weights)
        share /= sum;
    return weight;
}

Ptr<Asset> ReadMesh(const DataNode& data, FieldReader& reader) {
    MeshFile file;
    ReadFields(TypeOf<MeshFile>(), &file, data, reader);

    const auto mesh = Make<Mesh>();
    mesh->SetVertices(VerticesOf(file));
    // The count so far is the next free number, so each list becomes a sub-mesh of its own.
    for (const std::vector<std::uint32_t>& triangles : file.subMeshes)
        mesh->SetTriangles(triangles, mesh->GetSubMeshCount());

    // Either list is enough to get here, so bones without weights still meet the checks of
    // SetSkin.
    if (!file.bones.empty() || !file.weights.empty()) {
        std::vector<BoneWeight> weights;
        for (const std::vector<float>& pairs : file.weights)
            weights.push_back(WeightOf(pairs, file.bones.size()));
        std::vector<Matrix4> bindPoses;
        // The bone's placement leads from its space to the mesh's; a bind pose goes the other way,
        // hence the inverse.
        for (const MeshFileBone& bone : file.bones)
            bindPoses.push_back(Matrix4::Compose(bone.position, bone.rotation, bone.scale).Inverse());
        mesh->SetSkin(std::move(weights), std::move(bindPoses));
    }

    // Starts from the box around the vertices, so the file's corners are added to it and do not
    // replace it.
    Bounds bounds = mesh->GetBounds();
    for (const Vector3 corner : file.bounds)
        bounds.Add(corner);
    mesh->SetBounds(bounds);
    return mesh;
}

HALCYON_DESCRIBE(MeshFileBone) {
    type.Stored("position", &MeshFileBone::position)
        .Stored("rotation", &MeshFileBone::rotation)
        .Stored("scale", &MeshFileBone::scale);
}

HALCYON_DESCRIBE(MeshFile) {
    type.Stored("vertices", &MeshFile::vertices)
        .Stored("uv", &MeshFile::uv)
        .Stored("colors", &MeshFile::colors)
        .Stored("subMeshes", &MeshFile::subMeshes)
        .Stored("bones", &MeshFile::bones)
        .Stored("weights", &MeshFile::weights)
        .Stored("bounds", &MeshFile::bounds);
}

}  // namespace halcyon
