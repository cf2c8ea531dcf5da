/*
 * Tests the camera code by running frames in a small world and checking where the camera ends up.
 * The fixture hangs a camera ten units above the ground, looking straight down, so its x and z are
 * also the point it looks at. Most tests give orders to CameraManager; the one for screen offsets
 * updates an XCamera by hand, and the one for shakes measures the view instead of the position.
 */
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "game/stage/camera/CameraManager.h"
#include "game/stage/camera/CameraShakeManager.h"
#include "game/stage/camera/XCamera.h"

namespace halcyon {
namespace {

// A target that a test moves by writing to place.
struct Walker final : Counted, ICameraTarget {
    Vector3 GetDisplayPosition() const override { return place; }
    Vector3 GetForward() const override { return {0, 0, 1}; }
    Vector3 place{3, 0, 4};
};

class GameCameraTest : public testing::Test {
protected:
    GameCameraTest() {
        World::Clear();
        // With 24 units across 1200 pixels, 50 pixels make one unit.
        Screen::SetSize(1200, 600);  // a view of 24 × 12
        const Ref<SceneObject> object = SceneObject::New("UniqueCamera");
        object->GetTransform()->SetParent(SceneObject::New("Main")->GetTransform());
        object->GetTransform()->SetPosition({0, 10, 0});
        object->GetTransform()->SetEulerAngles({90, 0, 0});
        camera = object->AddComponent<Camera>();
        camera->SetOrthographic(true);
        manager = CameraManager::GetInstance();
    }
    ~GameCameraTest() override {
        Input::Clear();
        World::Clear();
    }

    // A frame lasts 0.05 seconds, so 8 frames are 0.4 seconds and outlast a close-up of 0.3.
    static void Frames(int count = 1) {
        for (int i = 0; i < count; ++i)
            FrameLoop::RunFrame(0.05);
    }
    // Compares the height too, so a camera that has left y = 10 fails even over the right point.
    testing::AssertionResult LooksAt(float x, float z) const {
        const Vector3 eye = camera->GetTransform()->GetPosition();
        if ((eye - Vector3(x, 10, z)).Length() < 0.001f) return testing::AssertionSuccess();
        return testing::AssertionFailure() << eye.x << " " << eye.y << " " << eye.z;
    }

    Ref<Camera> camera;
    Ref<CameraManager> manager;
    Ptr<Walker> walker = Make<Walker>();
};

TEST_F(GameCameraTest, FollowsAndLooks) {
    int arrivals = 0;
    // This goal is replaced before any frame runs, so its callback must stay silent. Adding 100
    // would show up in the count of arrivals below.
    manager->FollowTarget(walker.Get(), [&] { arrivals += 100; });
    manager->FollowTargetNow(walker.Get());
    // Moving has no effect while a target is followed. The expected z lies 0.7 beyond the
    // walker's: 4 gives 4.7.
    manager->MoveRelative({1, 0, 0});
    EXPECT_TRUE(LooksAt(3, 4.7f));
    walker->place.x = 5;
    // The new place has to be read in a frame before the walker goes, or the camera could not hold
    // x = 5.
    Frames();
    walker = nullptr;
    Frames();
    EXPECT_TRUE(LooksAt(5, 4.7f));

    manager->LookAt({1, 0, 2}, [&] { ++arrivals; });
    EXPECT_TRUE(LooksAt(5, 4.7f));
    // Three frames at the goal must still count as one arrival.
    Frames(3);
    manager->MoveRelative({1, 0, 0});
    EXPECT_TRUE(LooksAt(2, 2));
    EXPECT_EQ(arrivals, 1);
    // Around (2, 2) the view reaches from -10 to 14 in x and from -4 to 8 in z; the points lie 0.1
    // to either side of its edges.
    EXPECT_TRUE(manager->IsInCameraView({13.9f, 0, 7.9f}));
    EXPECT_FALSE(manager->IsInCameraView({14.1f, 0, 2}) || manager->IsInCameraView({2, 0, -4.1f}));
}

TEST_F(GameCameraTest, TheViewStaysWithinTheLimit) {
    manager->ChangeLimitRect(-20, -15, 40, 30);
    manager->LookAtNow({100, 0, -100});
    // Half the view is 12 by 6, so the corner at (20, -15) allows (8, -9).
    EXPECT_TRUE(LooksAt(8, -9));
    // The square screen halves the width of the view, so x may now go up to 20 - 6 = 14.
    Screen::SetSize(600, 600);
    Frames();
    EXPECT_TRUE(LooksAt(14, -9));
    manager->ChangeLimitRect(0, 0, 4, 4);  // smaller than the view
    Frames();
    EXPECT_TRUE(LooksAt(2, 2)) << "it stands still in the middle";
}

TEST_F(GameCameraTest, AScreenOffsetIsReachedByHalves) {
    const auto rig = Make<XCamera>(camera);
    rig->LookAtNow({}, 10, {});
    // 200 pixels are 4 units, so the camera goes to -2 and then to -3. The distance of 3 must not
    // show, since LookAt keeps the 10 from before.
    rig->LookAt({}, 3, {}, Vector2{200, 0});
    rig->UpdateFrame();
    EXPECT_TRUE(LooksAt(-2, 0));
    rig->UpdateFrame();
    EXPECT_TRUE(LooksAt(-3, 0));
}

TEST_F(GameCameraTest, PinchingZoomsWithinBounds) {
    const auto spreadTo = [&](float x) {
        Input::Move(1, {x, 300});
        Frames();
        return camera->GetOrthographicSize();
    };
    Input::Press(0, {100, 300});
    Input::Press(1, {600, 300});
    Frames();
    // The fingers go from 500 to 800 pixels apart. At 0.01 a pixel the size would fall from 6 to
    // 3, but it stops at 5; 50 pixels back then give 5.5, and 450 more stop at 7.
    EXPECT_EQ(spreadTo(900), 5);
    EXPECT_FLOAT_EQ(spreadTo(850), 5.5f);
    EXPECT_EQ(spreadTo(400), 7);
    manager->SetCanPinch(false);
    EXPECT_EQ(spreadTo(900), 7);
}

TEST_F(GameCameraTest, ACloseUpUnderAPauseShowsTheWorldAndComesBack) {
    manager->FollowTargetNow(walker.Get());
    manager->SetRenderPaused(true);
    EXPECT_EQ(manager->GetCurrentLayerMask(), 0);
    manager->CloseUp({9, 0, 9}, 4, 0.3f);
    // A close-up lifts the pause for every layer except WorldUI.
    EXPECT_EQ(manager->GetCurrentLayerMask(), ~(1 << int(Layer::WorldUI)));
    Frames(8);
    manager->RecordCameraParam();  // the first one holds
    EXPECT_TRUE(LooksAt(9, 9) && camera->GetOrthographicSize() == 4);

    manager->CloseUpRevert();
    // The target moves during the way back, and the camera must end at its new place, not at the
    // recorded one.
    walker->place = {};
    Frames(9);
    EXPECT_TRUE(LooksAt(0, 0.7f) && camera->GetOrthographicSize() == 6);
    EXPECT_EQ(manager->GetCurrentLayerMask(), -1);
    // With no close-up left to undo, a second revert must change nothing.
    manager->CloseUpRevert();
    Frames(2);
    EXPECT_TRUE(LooksAt(0, 0.7f));
}

TEST_F(GameCameraTest, CloseUpsInARowGoBackToWhereTheFirstBegan) {
    manager->FollowTargetNow(walker.Get());
    const auto lookAt = [&](Vector3 point) {
        manager->CloseUp(point, 4, 0.3f);
        Frames(8);
    };
    lookAt({9, 0, 9});
    lookAt({20, 0, 9});
    manager->CloseUpRevert();
    Frames(6);  // the last step before the target is followed again
    // Had the second close-up replaced the record, the camera would be heading for (9, 9).
    EXPECT_LT((manager->GetCurrentLookPosition() - Vector3(3, 0, 4.7f)).Length(), 1);

    lookAt({9, 0, 9});
    // The record is used up here, so the revert that follows must not disturb the following of the
    // walker.
    manager->BackToRecord();  // by a story that has ended
    manager->CloseUpRevert();
    Frames(9);
    EXPECT_TRUE(LooksAt(3, 4.7f));
}

TEST_F(GameCameraTest, AZoomLeavesTheViewSizeAsItIs) {
    manager->Zoom(2, 1);
    EXPECT_EQ(camera->GetOrthographicSize(), 2);
    manager->CloseUp({9, 0, 9}, 4, 0.3f);  // somebody talks meanwhile
    Frames(8);
    // The zoom blends from the view size, which the close-up has meanwhile made 4, towards 2: a
    // share of 0.5 gives 3, and 0 gives the 4 back.
    manager->Zoom(2, 0.5f);
    EXPECT_EQ(camera->GetOrthographicSize(), 3);
    manager->Zoom(2, 0);
    EXPECT_EQ(camera->GetOrthographicSize(), 4);
}

TEST_F(GameCameraTest, ShakesMoveTheViewAndEnd) {
    const auto config = Make<CameraShakeConfig>();
    config->shake = ShakeType::Constant;
    config->noise = NoiseType::Sin;
    config->moveExtents = {1, 0, 0};
    config->speed = 30;
    const Ref<CameraShakeManager> shakes = camera->GetOrAddComponent<CameraShakeManager>();
    // Measures how far the looked-at point strays sideways in the view; it is 0 while nothing
    // shakes.
    const auto widestSwing = [&](int frames) {
        float widest = 0;
        for (int i = 0; i < frames; ++i) {
            Frames();
            widest = std::max(widest, std::abs(camera->GetView().Point(manager->GetCurrentLookPosition()).x));
        }
        return widest;
    };
    EXPECT_EQ(shakes->Play(nullptr, 1, 0), 0);
    // The delay ends between two frames: 10 frames are 0.5 seconds and still quiet, and the next
    // 11 reach 1.05, past the end at 1.02.
    shakes->Play(config, 0.5f, 0.52f);
    EXPECT_EQ(widestSwing(10), 0);
    EXPECT_NEAR(widestSwing(11), 0.85f, 0.16f);
    // Only the view was shaken; the camera has kept its place.
    EXPECT_TRUE(LooksAt(0, 0));
    manager->LookAtNow({5, 0, 0});
    EXPECT_EQ(widestSwing(3), 0);

    const int endless = shakes->Play(config, -1, 0);
    Frames(100);
    EXPECT_GT(widestSwing(10), 0.7f);
    // Without immediate the shake goes on for a while and weakens, so a small swing is still
    // expected after 12 frames.
    shakes->Stop(endless, false);
    Frames(12);
    EXPECT_NEAR(widestSwing(9), 0.1f, 0.09f) << "it fades out";
    EXPECT_EQ(widestSwing(3), 0);

    shakes->Play(config, 5, 0);
    Frames();
    shakes->StopAll(true);
    EXPECT_EQ(widestSwing(3), 0);
}

}  // namespace
}  // namespace halcyon
