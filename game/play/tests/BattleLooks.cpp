/*
 * Has a script build three aiming shapes and compares the bounds of their meshes with boxes worked
 * out by hand.
 */
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "game/play/tests/PlayTest.h"

namespace halcyon::test {
namespace {

TEST_F(PlayTest, ShapesForScriptsLieOnTheGroundAndPointForward) {
    Run(R"lua(
        SkillIndicatorCreater.CreateSectorOrCircleMesh(2, 60, 0, nil)
        SkillIndicatorCreater.CreateSectorOrCircleMesh(2, 360, 8, nil)
        SkillIndicatorCreater.CreateRectMesh(3, 5, nil)
    )lua");
    // The boxes follow from the arguments: 60 degrees at radius 2 reach 2 * sin 30 = 1 to either
    // side and 2 * cos 30 = 1.732 forward; a 3 by 5 rectangle reaches 1.5 sideways and 5 ahead.
    const struct {
        const char* name;
        Vector3 least, most;
    } shapes[] = {{"AimFan", {-1, 0, 0}, {1, 0, 1.732f}},
                  {"AimCircle", {-2, 0, -2}, {2, 0, 2}},
                  {"AimRect", {-1.5f, 0, 0}, {1.5f, 0, 5}}};
    for (const auto& [name, least, most] : shapes) {
        const Bounds bounds = SceneObject::Find(name)->GetComponent<MeshRenderer>()->GetMesh()->GetBounds();
        EXPECT_LT((bounds.min - least).Length() + (bounds.max - most).Length(), 0.01f) << name;
    }
}

}  // namespace
}  // namespace halcyon::test
