/*
 * Builds flat fan, circle and rectangle objects for scripts: each maker fills in vertices and
 * triangles and hands them to Show, which wraps them in a mesh and puts a renderer with the given
 * material on a new scene object.
 */
#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

namespace halcyon {

/// Flat shapes on the ground that point along +z, for scripts that draw aids of their own.
class SkillIndicatorCreater {
    HALCYON_PLAIN(SkillIndicatorCreater)

    static Ref<SceneObject> CreateSectorOrCircleMesh(float radius, float angleDegree, int segments,
                                                     Ptr<Material> material) {
        constexpr int kMostSegments = 65'000;
        // At least one segment, or the division below would be by zero.
        segments = std::clamp(segments, 1, kMostSegments);
        Mesh::Geometry shape;
        shape.vertices.push_back({{}, {0.5f, 0.5f}, {}});
        for (int i = 0; i <= segments; ++i) {
            // 90 degrees is +z. A 60 degree fan of 2 segments has its rim points at 120, 90 and 60
            // degrees, from -x to +x.
            const float degrees = 90 + angleDegree * (0.5f - float(i) / float(segments));
            const float radians = degrees * std::numbers::pi_v<float> / 180;
            const Vector2 rim{std::cos(radians), std::sin(radians)};
            shape.vertices.push_back({{rim.x * radius, 0, rim.y * radius}, (rim + Vector2{1, 1}) / 2, {}});
        }
        // Vertex 0 is the centre, and the rim has one point more than there are segments, so i + 1
        // still exists for the last triangle.
        for (std::uint32_t i = 1; i <= std::uint32_t(segments); ++i)
            shape.triangles.insert(shape.triangles.end(), {0, i, i + 1});
        return Show(angleDegree == 360 ? "AimCircle" : "AimFan", std::move(shape), std::move(material));
    }

    static Ref<SceneObject> CreateRectMesh(float width, float length, Ptr<Material> material) {
        Mesh::Geometry shape;
        // A width of 2 puts the corners at x = 1 and x = -1. Going from +x to -x gives these
        // triangles the same winding as the fan's.
        for (const Vector2 uv : {Vector2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
            shape.vertices.push_back({{(0.5f - uv.x) * width, 0, uv.y * length}, uv, {}});
        shape.triangles = {0, 1, 2, 0, 2, 3};
        return Show("AimRect", std::move(shape), std::move(material));
    }

private:
    static Ref<SceneObject> Show(const char* name, Mesh::Geometry shape, Ptr<Material> material) {
        shape.EndSubMesh();
        const Ptr<Mesh> mesh = Make<Mesh>();
        mesh->SetGeometry(std::move(shape));
        const Ref<SceneObject> object = SceneObject::New(name);
        const Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
        renderer->SetMesh(mesh);
        renderer->SetSharedMaterial(std::move(material));
        return object;
    }
};

HALCYON_DESCRIBE(SkillIndicatorCreater) {
    type.Method("CreateSectorOrCircleMesh", &CreateSectorOrCircleMesh)
        .Method("CreateRectMesh", &CreateRectMesh);
}

}  // namespace halcyon
