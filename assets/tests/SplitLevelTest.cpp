/*
 * Moves a camera along a level made of boxes and checks which parts are asked for, shown and
 * hidden. The load callback records each path and keeps the answer function, so the test decides
 * when a part arrives. frameAt runs one frame and returns what was heard since the last call,
 * followed by "+" or "-" for each part in the level, shown or hidden.
 */
#include <gtest/gtest.h>
#include <map>
#include <utility>

#include "assets/split/TrellisHLODController.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/render/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon::test {
namespace {

// Boxes 1 to 3 lie side by side along x, ten wide each. The second entry for Id 1 is a duplicate
// on purpose: it is reported, and "a" stays the path of that box. "d" is not expected anywhere
// below, although the box of Id 5 spans every position used.
constexpr char kShell[] =
    R"({"name": "Shell", "components": [{"class": "TrellisHLODController", "cullDistance": 5,
    "root": {"id": 0, "children": [
        {"id": 1, "min": [0, 0, 0], "max": [10, 0, 10]},
        {"id": 2, "min": [10, 0, 0], "max": [20, 0, 10]},
        {"id": 3, "min": [20, 0, 0], "max": [30, 0, 10]},
        {"id": 4, "min": [0, 0, 0], "max": [30, 0, 10], "children": [{"id": 5, "min": [0, 0, 0], "max": [30, 0, 10]}]}]},
    "m_TreeNodeExtraData": [{"Id": 1, "PrefabPathId": 0}, {"Id": 2, "PrefabPathId": 1}, {"Id": 3, "PrefabPathId": 2},
                            {"Id": 4}, {"Id": 5, "PrefabPathId": 3}, {"Id": 1, "PrefabPathId": 3}],
    "m_prefabPathList": ["a", "b", "c", "d"]}]})";

TEST(SplitLevel, PartsComeAndGoWithTheCamera) {
    World::Clear();
    LogRecorder log;
    const Ref<SceneObject> eye = SceneObject::New("UniqueCamera");
    eye->GetTransform()->SetParent(SceneObject::New("Main")->GetTransform());
    eye->AddComponent<Camera>();
    const Ptr<Bundle> bundle =
        OpenTestFiles({{"Shell.prefab", kShell}, {"Part.prefab", R"({"name": "Part"})"}});
    const auto part = bundle->Load<ObjectTemplate>("Part.prefab");
    const Ref<SceneObject> shell = bundle->Load<ObjectTemplate>("Shell.prefab")->Instantiate();
    EXPECT_EQ(log.Take(), "Error: 重复的TreeNodeId: 1\n");

    std::string heard;
    std::map<std::string, TrellisHLODController::WhenLoaded> waiting;
    const auto frameAt = [&](float x) {
        eye->GetTransform()->SetPosition({x, 10, 5});
        FrameLoop::RunFrame(0.02);
        for (const Transform* child : shell->GetTransform()->Find("TrellisHLODRoot")->Children())
            heard += child->Owner()->IsActiveSelf() ? "+" : "-";
        return std::exchange(heard, {});
    };
    const Ref<TrellisHLODController> controller = TrellisHLODController::GetInstance();
    controller->SetStart();
    // Nothing is asked for as long as there is no callback to ask.
    EXPECT_EQ(frameAt(5), "");
    controller->SetCallBack(
        [&](const std::string& path, TrellisHLODController::WhenLoaded then) {
            heard += path;
            waiting[path] = then;
        },
        [&] { heard += "done"; });
    // At x = 5 the camera is inside box 1 and 10 - 5 = 5 from box 2, while box 3 is 15 away. It
    // hangs 10 above them, so height does not count.
    EXPECT_EQ(frameAt(5), "ab") << "exactly the distance away is near";
    // Box 2 ends at 20, which is 6 away and too far; only box 3 is near.
    EXPECT_EQ(frameAt(26), "c");
    waiting["a"](part);
    EXPECT_EQ(frameAt(26), "-") << "it has come too late";
    waiting["c"](nullptr);
    EXPECT_EQ(log.Take(), "Error: A part of the level cannot be loaded: c\n");
    waiting["b"](part);
    // A part that failed counts as finished, so "done" comes once "b" is there. Box 2 is 25 - 20 =
    // 5 away and shown again, box 1 stays hidden.
    EXPECT_EQ(frameAt(25), "done-+");
    EXPECT_EQ(frameAt(0), "+-");

    World::Clear();
    // An answer may come after the level is gone and must then do nothing.
    waiting["a"](part);
    EXPECT_FALSE(TrellisHLODController::GetInstance());
    bundle->Unload();
}

}  // namespace
}  // namespace halcyon::test
