/*
 * Packs small JSON meshes, reads them back through ReadMesh and checks parts, weights and bind
 * poses. Any problem the reader reports becomes a thrown Error, so bad input shows as an
 * exception, both in the hand-written cases and in the randomly damaged ones.
 */
#include <gtest/gtest.h>
#include <random>

#include "engine/asset/PackJson.h"
#include "engine/core/Json.h"
#include "engine/object/FieldTypes.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshFile.h"

namespace halcyon {
namespace {

struct StrictReader : FieldReader {
    Object* FindInTemplate(std::string_view, const Type&) override { return nullptr; }
    Ptr<Counted> FindAsset(std::string_view, const Type&) override { return nullptr; }
    void Report(const std::string& problem) override { throw Error(problem); }
};

std::string Triangle(const std::string& more) {
    return PackJson(Json::Parse(R"({"vertices": [[0, 0, 0], [0, 1, 0], [1, 0, 0]], )" + more + "}"));
}

Ptr<Mesh> Read(const std::string& packed) {
    StrictReader reader;
    return ReadMesh(DataNode(packed), reader).As<Mesh>();
}

// Weights are pairs of bone and share, scaled to a sum of one: vertex 1 has shares 1 and 3, so its
// second weight is 3 / 4 = 0.75.
const std::string kSkinned = R"("subMeshes": [[0, 1, 2], [2, 1, 0]], "bones": [{}, {"position": [0, 1, 0]}],
                                "weights": [[0, 1], [0, 1, 1, 3], [1, 1]])";

TEST(MeshFileTest, ReadsPartsAndBones) {
    const Ptr<Mesh> mesh = Read(Triangle(kSkinned));
    EXPECT_EQ(mesh->GetTriangles(1)[0], 2u);
    EXPECT_EQ(mesh->GetBoneWeights()[1].weights[1], 0.75f);
    // A bind pose takes a bone's own place to the origin.
    EXPECT_TRUE(Near(mesh->GetBindPoses()[1].Point({0, 1, 0}), Vector3()));
}

TEST(MeshFileTest, RefusesWhatDoesNotFit) {
    // In order: an index past the three vertices, an incomplete triangle, too few uvs, too few
    // weights, a missing bone 1, and shares that sum to zero.
    for (const char* wrong :
         {R"("subMeshes": [[0, 1, 3]])", R"("subMeshes": [[0, 1]])", R"("uv": [[0, 0]])",
          R"("bones": [{}], "weights": [[0, 1]])", R"("bones": [{}], "weights": [[0, 1], [0, 1], [1, 1]])",
          R"("bones": [{}], "weights": [[0, 1], [0, 1], [0, 0]])"})
        EXPECT_THROW(Read(Triangle(wrong)), Error) << wrong;
}

TEST(MeshFileTest, DamagedBytesAreAnErrorOrASoundMesh) {
    const std::string sound = Triangle(kSkinned);
    // The fixed seed makes each run damage the same bytes.
    std::mt19937 random(1);
    for (int i = 0; i < 500; ++i) {
        std::string damaged = sound;
        const std::size_t place = random() % damaged.size();
        damaged[place] = char(random());
        try {
            const Ptr<Mesh> mesh = Read(damaged);
            for (const std::uint32_t index : mesh->GetGeometry().triangles)
                ASSERT_LT(index, mesh->GetVertices().size());
        } catch (const Error&) {
        }
    }
}

}  // namespace
}  // namespace halcyon
