/*
 * Measures two costs of avatars: a late frame with a thousand baked models, with or without a
 * follower each, and dressing a skeletal figure in parts it has worn before. Each benchmark builds
 * its content first and passes only the repeated work to Measure, then removes what it built.
 */
#include "engine/asset/Assets.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/core/Text.h"
#include "engine/core/bench/Measure.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/stage/avatar/baked/GPUAnimationSkeletonFollower.h"
#include "game/stage/avatar/skeletal/AvatarAttachment.h"

namespace halcyon {

namespace {

/// With 1, each has a follower, as for its shadow.
void Avatar_Idle1000Baked(benchmark::State& state) {
    const Ptr<GPUAnimationAsset> asset = Make<GPUAnimationAsset>();
    // The foot has the same place in every frame, which is one of the conditions under which a
    // follower rests.
    asset->clips.push_back({"idle", 0, 30, 30, true, {{"foot", {30, {1, 0, 0, 0, 1, 0}}}}});
    for (int i = 0; i < 1000; ++i) {
        const Ref<SceneObject> model = SceneObject::New("Model");
        model->AddComponent<MeshRenderer>();
        const Ref<GPUAnimation> animation = model->AddComponent<GPUAnimation>();
        animation->SetData(asset);
        animation->Play("idle", true);
        if (state.range(0) == 0) continue;
        const auto follower = SceneObject::New("Foot")->AddComponent<GPUAnimationSkeletonFollower>();
        // With the scale or the flip on, Follow would never call Rest, and the figure would be
        // that of followers at work in each frame.
        follower->EnableScale = follower->EnableRotation = follower->FollowFlip = false;
        // There is no animation yet, so this only stores the name; SetGPUAnimation looks the bone
        // up.
        follower->SetSkeleton("foot");
        follower->SetGPUAnimation(animation);
    }
    Measure(state, [] {
        // One pass is one frame at sixty a second: time first, then the frame steps, then the late
        // steps in which followers run.
        Clock::Advance(1 / 60.0);
        World::RunFrameSteps();
        World::RunLateSteps();
    });
    World::Clear();
}
BENCHMARK(Avatar_Idle1000Baked)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void Avatar_Dress14KnownParts(benchmark::State& state) {
    Json figure = Json::Parse(R"({"class": "SkeletonAsset", "bones": [{"name": "root"}]})"), skin;
    std::vector<Ptr<AvatarPartData>> parts;
    for (int i = 0; i < int(AvatarPart::Max); ++i) {
        const std::string name = "part" + Text::From(i);
        // Slot, attachment and sprite share one name, so that each part has a sprite to be found
        // for its slot.
        figure["slots"].Add(Json::OfMembers({{"name", name}, {"bone", "root"}, {"attachment", name}}));
        skin["attachments"].Add(Json::OfMembers({{"slot", name}}));
        const Ptr<Sprite> sprite = Make<Sprite>(Make<Texture>(8, 8), Rect{0, 0, 8, 8});
        sprite->SetName(name);
        parts.emplace_back(Make<AvatarPartData>())->attachmentSpList = {sprite};
    }
    figure["skins"].Add(skin);
    const Ptr<Bundle> bundle = OpenTestFiles({{"figure.asset", figure.Write()}});
    const Ptr<AvatarAttachment> doll = Make<AvatarAttachment>(Make<Material>());
    doll->changeSkeleton(*Make<Skeleton>(Assets::Load<SkeletonAsset>("figure.asset")));

    // The same parts go on again in each pass, so after the first one the figure has met them all.
    Measure(state, [&] {
        for (std::size_t i = 0; i < parts.size(); ++i)
            doll->changeAttachment(AvatarPart(i), parts[i]);
    });
    bundle->Unload(true);
}
BENCHMARK(Avatar_Dress14KnownParts)->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace halcyon
