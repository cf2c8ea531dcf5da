/*
 * Measures two costs: a frame of 100 animated skeletons, and the packing of a skin's images into
 * one texture. The figure is built as JSON and written to a bundle in memory, so the first
 * benchmark loads it through `Assets` as a real one and needs no files on disk.
 */
#include "engine/asset/Assets.h"
#include "engine/asset/BundleFile.h"
#include "engine/asset/BundleWriter.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/bench/Measure.h"
#include "engine/render/Picture.h"
#include "engine/scene/World.h"
#include "engine/skeleton/SkeletonRenderer.h"

namespace halcyon {
namespace {

/// 50 bones and 40 slots. "body" turns and moves every bone, "upper" turns half of them.
Ptr<Bundle> OpenFigure() {
    Json figure = Json::Parse(R"({"class": "SkeletonAsset", "animations": ["body.asset", "upper.asset"]})"),
         skin;
    Json body = Json::Parse(R"({"class": "SkeletonClip", "length": 1})"), upper = body;
    for (int i = 0; i < 50; ++i) {
        const std::string name = std::to_string(i);
        Json bone = Json::Parse(R"({"position": [40, 20]})");
        bone["name"] = name;
        // Halving the index gives a tree: 49 hangs from 24, then 12, 6, 3, 1 and 0. A parent is
        // always listed before its children.
        if (i > 0) bone["parent"] = std::to_string(i / 2);
        figure["bones"].Add(bone);
        Json keys = Json::Parse(R"({"rotation": [[0, 0], [0.3, 20], [0.6, -20], [1, 0]]})");
        keys["bone"] = name;
        // Bones 25 to 49 are the leaves of the tree, as no parent index exceeds 24. They join
        // here, before the position keys are set, because "upper" only turns.
        if (i >= 25) upper["bones"].Add(keys);
        keys["position"] = Json::Parse("[[0, [0, 0]], [0.5, [10, 30]], [1, [0, 0]]]");
        body["bones"].Add(keys);
        if (i >= 40) continue;
        figure["slots"].Add(Json::OfMembers({{"name", name}, {"bone", name}, {"attachment", name}}));
        skin["attachments"].Add(Json::OfMembers({{"slot", name}, {"sprite", "part.png"}}));
    }
    figure["skins"].Add(skin);

    BundleWriter writer;
    writer.Add({"part.png", ".png", EncodePng(Picture(8, 8)), {}});
    writer.Add({"figure.asset", ".asset", PackJson(figure), {}});
    writer.Add({"body.asset", ".asset", PackJson(body), {}});
    writer.Add({"upper.asset", ".asset", PackJson(upper), {}});
    return Make<Bundle>(BundleFile::FromBytes(writer.Write(), {}), "figure");
}

void Skeleton_PoseAndMesh100(benchmark::State& state) {
    const Ptr<Bundle> bundle = OpenFigure();
    for (int i = 0; i < 100; ++i) {
        const Ref<SkeletonRenderer> figure = SceneObject::New("Figure")->AddComponent<SkeletonRenderer>();
        figure->SetAsset(Assets::Load<SkeletonAsset>("figure.asset"));
        // Spreads the figures over the one second of the clip, so that they don't all stand at the
        // same keys or complete in the same frame.
        figure->GetTracks()->SetAnimation(0, "body", true)->SetTrackTime(float(i) / 100);
        figure->GetTracks()->SetAnimation(1, "upper", true);
    }
    const auto frame = [] {
        Clock::Advance(1.0 / 60);
        World::RunFrameSteps();
        World::RunLateSteps();
    };
    // 61 steps of 1/60 second are just over the clips' length, so the first loop ends before the
    // measuring starts.
    for (int i = 0; i < 61; ++i)  // to the first completions
        frame();
    Measure(state, frame);
    // The figures go before the bundle whose assets they use.
    World::Clear();
    bundle->Unload(true);
}
BENCHMARK(Skeleton_PoseAndMesh100)->Unit(benchmark::kMillisecond);

void Skeleton_Repack2048(benchmark::State& state) {
    const Ptr<Skin> skin = Make<Skin>();
    // At most 7 pictures of 256 and their gaps fit into a row of 2048, and 7 rows of 7 hold the
    // 40. Each has a texture of its own, so nothing can be shared.
    for (int slot = 0; slot < 40; ++slot) {
        const auto sprite = Make<Sprite>(Make<Texture>(Picture(256, 256)), Rect{});
        skin->Set(slot, "part", Make<Attachment>()->CopyWith(AttachmentImage::FromSprite(sprite)));
    }
    Measure(state, [&] { benchmark::DoNotOptimize(skin->Repack("packed")); });
}
BENCHMARK(Skeleton_Repack2048)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace halcyon
