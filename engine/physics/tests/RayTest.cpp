/*
 * Checks ray distances against boxes that have been moved, turned, scaled or switched off, and the
 * order of hits in a buffer that is too small. The boxes are unit cubes made by the fixture, which
 * empties the world after each test so that none stands in the way of the next.
 */
#include <array>
#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

class RayTest : public testing::Test {
protected:
    ~RayTest() override { World::Clear(); }
    static Ref<BoxCollider> Box(Vector3 place) {
        const Ref<BoxCollider> box = SceneObject::New("Box")->AddComponent<BoxCollider>();
        box->GetTransform()->SetPosition(place);
        return box;
    }
};

TEST_F(RayTest, MeetsABoxAsItIsNow) {
    // The ray starts at 10 and the cube's top is at 0.5, hence 9.5.
    const struct {
        const char* name;
        void (*change)(BoxCollider&);
        float distance;  // -1: missed
    } cases[] = {
        {"as it is", [](BoxCollider&) {}, 9.5f},
        {"turned",
         [](BoxCollider& b) {
             // An edge now points up, √0.5 ≈ 0.7071 above the centre.
             b.GetTransform()->SetEulerAngles({45, 0, 0});
         },
         9.2929f},
        {"scaled",
         [](BoxCollider& b) {
             // Four times as tall, the top is at 2; the mirrored x must make no difference.
             b.GetTransform()->SetLocalScale({-1, 4, 1});
         },
         8},
        {"scaled to nothing",
         [](BoxCollider& b) {
             b.GetTransform()->SetLocalScale({1, 0, 1});
         },
         -1},
        {"moved aside",
         [](BoxCollider& b) {
             b.GetTransform()->SetPosition({0.6f, 0, 0});
         },
         -1},
        {"too far",
         [](BoxCollider& b) {
             // The top is at −10.5, so 20.5 away, and the ray ends at 20.
             b.SetCenter({0, -11, 0});
         },
         -1},
        {"behind",
         [](BoxCollider& b) {
             // The bottom at 10.5 lies above the start.
             b.SetCenter({0, 11, 0});
         },
         -1},
        {"grown to reach",
         [](BoxCollider& b) {
             // The box now spans x from −1 to 19 and so still covers the ray at 0.
             b.SetCenter({9, 0, 0}), b.SetSize({20, 1, 1});
         },
         9.5f},
        {"on another layer", [](BoxCollider& b) { b.GetObject()->SetLayer(Layer::Water); }, -1},
        {"disabled", [](BoxCollider& b) { b.SetEnabled(false); }, -1},
    };
    // The direction has length 3 on purpose: distances must come out in world units regardless.
    const auto cast = [] { return Physics::Raycast({0, 10, 0}, {0, -3, 0}, 20, 1); };
    for (const auto& [name, change, distance] : cases) {
        const Ref<BoxCollider> box = Box({});
        // This first cast also fills the box's cached ball, so the second one shows whether the
        // change made it stale.
        ASSERT_EQ(cast().value().collider, box);
        change(*box);
        EXPECT_NEAR(cast() ? cast()->distance : -1, distance, 0.001) << name;
        box->GetObject()->DestroyNow();
    }
}

// The fifth and sixth box arrive with the buffer full and push out the hits at 11.5 and 9.5. Each
// front side lies 0.5 before its centre, so the box at 2 is met at 1.5.
TEST_F(RayTest, ABufferGetsTheNearestInOrder) {
    for (const float z : {8.0f, 12.0f, 2.0f, 10.0f, 6.0f, 4.0f})
        Box({0, 0, z});
    std::array<RayHit, 4> buffer;
    std::vector<float> places;
    for (const RayHit& hit : Physics::RaycastAll({}, {0, 0, 1}, 100, -1, buffer))
        places.push_back(hit.point.z);
    EXPECT_EQ(places, (std::vector{1.5f, 3.5f, 5.5f, 7.5f}));
}

}  // namespace
}  // namespace halcyon
