/*
 * Checks how a rectangle derives its size and corners from its parent, and where a line of sight
 * meets its plane. Both tests build their rectangles with NewRect and end with World::Clear.
 */
#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {
namespace {

RectTransform& NewRect(const char* name, Transform* parent) {
    Ref<SceneObject> object = SceneObject::New(name, RectTransform::StaticType());
    object->GetTransform()->SetParent(parent, false);
    return *object->GetTransform()->AsRect();
}

TEST(RectTransformTest, FollowsItsParentByAnchorsAndOffsets) {
    RectTransform& parent = NewRect("parent", nullptr);
    parent.SetSizeDelta({400, 300});
    RectTransform& child = NewRect("child", &parent);
    child.SetAnchorMin({0, 0});
    child.SetAnchorMax({1, 1});
    child.SetOffsetMin({10, 20});
    child.SetOffsetMax({-30, -40});
    // The anchors span the whole parent, so the offsets are insets: 400 - 10 - 30 = 360 and 300 -
    // 20 - 40 = 240. The size delta is what this lacks of the parent's size.
    EXPECT_EQ(child.GetSize(), (Vector2{360, 240}));
    EXPECT_EQ(child.GetSizeDelta(), (Vector2{-40, -60}));
    EXPECT_EQ(child.GetOffsetMin(), (Vector2{10, 20}));
    // The parent reaches from -200 to 200 and from -150 to 150, to which the offsets are added:
    // -200 + 10 = -190.
    EXPECT_TRUE(Near(child.GetWorldCorners()[0], Vector3{-190, -130}));
    EXPECT_TRUE(Near(child.GetWorldCorners()[2], Vector3{170, 110}));

    parent.SetSizeDelta({500, 300});
    EXPECT_EQ(child.GetSize(), (Vector2{460, 240}));
    child.SetSizeWithCurrentAnchors(RectTransform::Horizontal, 50);
    EXPECT_EQ(child.GetSize(), (Vector2{50, 240}));

    child.SetLocalPosition({7, 8, 9});
    Vector2 anchored = child.GetAnchoredPosition();
    child.SetAnchoredPosition({0, 0});
    child.SetAnchoredPosition(anchored);
    // The anchored position has no z, so setting it must leave the depth of 9 alone.
    EXPECT_EQ(child.GetLocalPosition(), (Vector3{7, 8, 9}));
    World::Clear();
}

TEST(RectTransformTest, PointersMeetItsPlane) {
    RectTransform& rect = NewRect("rect", nullptr);  // 100 × 100 about the origin
    struct Case {
        Vector3 angles, scale;
        Ray sight;
        std::optional<Vector2> point;
    };
    const Ray ahead{{10, 20, -50}, {0, 0, 1}};
    // The expected points are in the rectangle's own space. In the second case, undoing the
    // quarter turn takes (10, 20) to (20, -10), and undoing the scale gives (10, -5). In the
    // third, the tilt stretches x to 10 / cos 60° = 20. A scale of zero cannot be undone, so there
    // is no point.
    const Case cases[] = {
        {{}, {1, 1, 1}, ahead, Vector2{10, 20}},
        {{0, 0, 90}, {2, 2, 2}, ahead, Vector2{10, -5}},
        {{0, 60, 0}, {1, 1, 1}, ahead, Vector2{20, 20}},
        {{0, 90, 0}, {1, 1, 1}, ahead, std::nullopt},  // seen edge-on
        {{}, {0, 1, 1}, ahead, std::nullopt},
        {{90, 0, 0}, {1, 1, 1}, {{3, 10, 4}, {0, -1, 0}}, Vector2{3, 4}},
    };
    for (const Case& test : cases) {
        rect.SetLocalEulerAngles(test.angles);
        rect.SetLocalScale(test.scale);
        const std::optional<Vector2> point = rect.PointInSight(test.sight);
        ASSERT_EQ(point.has_value(), test.point.has_value());
        if (!point) continue;
        EXPECT_LT((*point - *test.point).Length(), 0.001f);
    }
    World::Clear();
}

}  // namespace
}  // namespace halcyon
