/*
 * Checks how a camera converts between world, screen and viewport, its rays and far corners, and
 * the order in which cameras draw. Each test gets a screen of 200 by 100 and a new camera, and
 * clears the world afterwards, so that no camera is left over for the next test.
 */
#include <gtest/gtest.h>

#include "engine/core/tests/LogRecorder.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {

class CameraTest : public testing::Test {
protected:
    CameraTest() {
        Screen::SetSize(200, 100);
        m_Camera = SceneObject::New("camera")->AddComponent<Camera>();
    }
    ~CameraTest() override { World::Clear(); }

    Ref<Camera> m_Camera;
};

// Goes by the distance, since turning and projecting leave small rounding errors.
#define EXPECT_NEAR_VECTOR(a, b) EXPECT_LT(((a) - (b)).Length(), 0.001f)

TEST_F(CameraTest, TurnsPointsBothWays) {
    struct Case {
        bool isOrthographic;
        Vector3 euler, world, screen;
    };
    // In the first case the camera stands at z = -1, so the point is at 100 + 10, 50 + 20 and a
    // depth of 9 + 1. In the fifth the view reaches 5 up at a depth of 5, so the point is on the
    // upper edge.
    const Case cases[] = {
        {true, {}, {1, 2, 9}, {110, 70, 10}},         // size 5: 10 pixels a unit
        {true, {}, {0, 0, -3}, {100, 50, -2}},        // behind: a negative depth
        {true, {90, 0, 0}, {3, 0, 4}, {130, 90, 0}},  // straight down, +z up on the screen
        {false, {}, {0, 0, 4}, {100, 50, 5}},
        {false, {}, {5, 5, 4}, {150, 100, 5}},  // 90 degrees: the edge is as far out as it is away
        {false, {0, 90, 0}, {10, -10, 0}, {100, 0, 10}},
    };
    for (const Case& test : cases) {
        m_Camera->SetOrthographic(test.isOrthographic);
        m_Camera->SetFieldOfView(90);
        m_Camera->GetTransform()->SetEulerAngles(test.euler);
        m_Camera->GetTransform()->SetPosition(test.euler == Vector3{} ? Vector3{0, 0, -1} : Vector3{});
        EXPECT_NEAR_VECTOR(m_Camera->WorldToScreenPoint(test.world), test.screen);
        EXPECT_NEAR_VECTOR(m_Camera->ScreenToWorldPoint(test.screen), test.world);

        if (test.screen.z <= 0) continue;
        // What is drawn lands where the conversion says.
        const Vector3 drawn = (m_Camera->GetProjection() * m_Camera->GetView()).Point(test.world);
        const Vector3 viewport = m_Camera->WorldToViewportPoint(test.world);
        // Drawing uses -1 to 1 and the viewport 0 to 1: 0.1 across becomes 0.55, which is pixel
        // 110 of 200.
        EXPECT_NEAR_VECTOR((drawn.XY() + Vector2{1, 1}) / 2, viewport.XY());
    }
}

TEST_F(CameraTest, KnowsItsRaysAndCorners) {
    m_Camera->SetOrthographic(true);
    m_Camera->SetFar(20);
    m_Camera->GetTransform()->SetPosition({0, 10, 0});
    m_Camera->GetTransform()->SetEulerAngles({90, 0, 0});
    const Ray ray = m_Camera->ScreenPointToRay({110, 50});
    EXPECT_NEAR_VECTOR(ray.direction, Vector3(0, -1, 0));
    // Ten pixels right of the middle are one unit. The ray starts 0.3 ahead of the camera, not at
    // the camera itself.
    EXPECT_NEAR_VECTOR(ray.origin, Vector3(1, 9.7f, 0));
    // The corner is in the camera's own space, 10 across, 5 up and 20 ahead; neither its place nor
    // its turn enters.
    EXPECT_NEAR_VECTOR(m_Camera->GetFarCorners()[2], Vector3(10, 5, 20));
}

TEST_F(CameraTest, AnswersNothingWhenItHasGone) {
    LogRecorder log;
    m_Camera->GetObject()->DestroyNow();
    EXPECT_EQ(m_Camera->WorldToScreenPoint({1, 2, 3}), Vector3());
    EXPECT_EQ(m_Camera->ScreenToWorldPoint({1, 2, 3}), Vector3());
    EXPECT_EQ(m_Camera->GetCullingMask(), 0);
    log.Take();  // a debug build warns
}

TEST_F(CameraTest, DrawsTexturesFirstThenByDepth) {
    const auto add = [](float depth, bool toTexture) {
        const Ref<Camera> camera = SceneObject::New("camera")->AddComponent<Camera>();
        camera->SetDepth(depth);
        if (toTexture) camera->SetTarget(Make<RenderTexture>(8, 8));
        return camera.Get();
    };
    Camera* over = add(2, false);
    Camera* under = add(-1, false);
    Camera* rig = add(5, true);
    Camera* off = add(0, false);
    off->SetEnabled(false);
    // The one with a texture comes first in spite of its greatest depth, and the disabled one is
    // missing.
    EXPECT_EQ(Camera::GetAll(), (std::vector<Camera*>{rig, under, m_Camera.Get(), over}));
}

}  // namespace halcyon
