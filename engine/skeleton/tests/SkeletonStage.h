/*
 * Gives skeleton tests a small doll, its animations and short ways to reach them. `SetUp` opens
 * the files and then makes `m_Doll`, through which the helpers work, so a test that puts another
 * doll there redirects them all. The numbers in the files are what the tests' expected values are
 * worked out from.
 */
#pragma once

#include "engine/asset/tests/TestContent.h"
#include "engine/core/Error.h"
#include "engine/render/Picture.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/SkeletonRenderer.h"

namespace halcyon {

/// A doll of two pictures, whose animations move evenly so that their values can be told by heart.
inline std::vector<TestFile> DollFiles() {
    // Positions of 1000 and pictures of 100 pixels both make one unit in the world. Position keys
    // are offsets from the bone's own place: "far" takes the arm from (0, 100) to (1000, 100). The
    // hand is listed before its parent, "cut" has no attachment and the hat has no image. "walk"
    // swaps the eye for "shut", a red picture, at 0.2 seconds. In "cape" the second point hangs on
    // root and arm alike, so it goes half the arm's way.
    return {{"red.png", EncodePng(Picture(20, 10, {255, 0, 0}))},
            {"blue.png", EncodePng(Picture(10, 10, {0, 0, 255}))},
            {"Doll.asset", R"({"class": "SkeletonAsset", "aim": "arm",
            "bones": [{"name": "hand", "parent": "arm", "position": [200, 0]}, {"name": "root"},
                      {"name": "arm", "parent": "root", "position": [0, 100]}, {"name": "aim", "parent": "root"}],
            "slots": [{"name": "body", "bone": "root", "attachment": "body"}, {"name": "cut", "bone": "root"},
                      {"name": "eye", "bone": "hand", "attachment": "eye"},
                      {"name": "hat", "bone": "root", "attachment": "hat"}],
            "skins": [{"attachments": [{"slot": "body", "sprite": "red.png"}, {"slot": "eye", "sprite": "blue.png"},
                                       {"slot": "eye", "name": "shut", "sprite": "red.png"},
                                       {"slot": "hat", "position": [0, 300]}]},
                      {"name": "cape", "attachments": [{"slot": "body", "sprite": "blue.png",
                          "points": [[0, 0], [0, 1], [1, 1]], "triangles": [0, 1, 2],
                          "weights": [{"root": 1}, {"root": 1, "arm": 1}, {"arm": 1}]}]}],
            "animations": ["walk.asset", "far.asset", "wave.asset", "point.asset"]})"},
            {"walk.asset", R"({"class": "SkeletonClip", "length": 1, "events": [[0, "left"], [0.5, "right"]],
            "bones": [{"bone": "arm", "position": [[0, [0, 0], "Linear"], [1, [100, 0]]], "rotation": [[0, 10]]}],
            "slots": [{"slot": "eye", "attachment": [[0.2, "shut"]]}]})"},
            {"far.asset", R"({"class": "SkeletonClip", "length": 1,
            "bones": [{"bone": "arm", "position": [[0, [1000, 0]]]}]})"},
            {"wave.asset",
             R"({"class": "SkeletonClip", "length": 1, "bones": [{"bone": "arm", "rotation": [[0, 90]]}]})"},
            {"point.asset", R"({"class": "SkeletonClip", "length": 1, "aim": [[0, 0.5]]})"}};
}

class SkeletonStage : public ContentTest {
protected:
    // Follows the order of the slots in Doll.asset, as the values serve as slot indices.
    enum Slot { Body, Cut, Eye, Hat };

    void SetUp() override {
        // Must come first, as `MakeDoll` loads Doll.asset from these files.
        OpenTestFiles(DollFiles());
        m_Doll = MakeDoll();
    }

    static Ref<SkeletonRenderer> MakeDoll(bool active = true) {
        const Ref<SceneObject> object = SceneObject::New("Doll");
        // Set before the component is added, so an inactive doll's renderer is never on an active
        // object.
        object->SetActive(active);
        const Ref<SkeletonRenderer> doll = object->AddComponent<SkeletonRenderer>();
        doll->SetAsset(Assets::Load<SkeletonAsset>("Doll.asset"));
        return doll;
    }

    Skeleton& Figure() { return *m_Doll->GetSkeleton(); }
    SkeletonTracks& Tracks() { return *m_Doll->GetTracks(); }
    Ptr<TrackEntry> Play(int track, std::string_view name, bool loop = false) {
        return Tracks().SetAnimation(track, name, loop);
    }
    // The arm's place relative to its parent, as last posed. A test that has just started an
    // animation must pose the doll before it reads this.
    const Placement& Arm() { return Figure().GetPose().bones[std::size_t(Figure().FindBone("arm"))]; }

    Ref<SkeletonRenderer> m_Doll;
};

}  // namespace halcyon
