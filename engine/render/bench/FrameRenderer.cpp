/*
 * Times how long sorting and batching many items takes, with a recording device in place of a
 * painting one. Two of the functions fill the world and draw whole frames through FrameRenderer;
 * the third hands a list straight to the Batcher. Only the loop over the state is timed, not the
 * filling before it. Each round empties the recording first, so the counter of draws tells those
 * of the last round alone.
 */
#include "engine/render/FrameRenderer.h"

#include <benchmark/benchmark.h>

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/tests/WorldStage.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

/// 2,000 sprites of four textures all over the view, in no order.
void DrawSprites(benchmark::State& state) {
    RecordingDevice device;
    FrameRenderer renderer(device);
    const Ref<Camera> camera = SceneObject::New("camera")->AddComponent<Camera>();
    camera->SetOrthographic(true);
    camera->GetTransform()->SetPosition({0, 0, -100});
    std::vector<Ptr<Sprite>> sprites;
    for (int i = 0; i < 4; ++i)
        sprites.push_back(Make<Sprite>(Make<Texture>(64, 64), Rect{0, 0, 64, 64}));
    for (int i = 0; i < 2000; ++i) {
        const Ref<SpriteRenderer> sprite = SceneObject::New("sprite")->AddComponent<SpriteRenderer>();
        // The index runs 0, 3, 2, 1 and over again, so two sprites made one after the other never
        // share a texture.
        sprite->SetSprite(sprites[std::size_t(i * 7 % 4)]);
        sprite->SetSortingOrder(i * 13 % 20);
        // Scatters them over x from -8 to 7.9, y from -4.5 to 4.4 and depths from 0 to 49.
        sprite->GetTransform()->SetPosition(
            {float(i * 37 % 160) / 10 - 8, float(i * 61 % 90) / 10 - 4.5f, float(i * 17 % 50)});
    }
    for (auto _ : state) {
        device.Forget();
        renderer.DrawFrame();
    }
    state.counters["draws"] = double(device.Draws().size());
    // The objects would otherwise outlive this benchmark and be drawn in the next one too.
    World::Clear();
}
BENCHMARK(DrawSprites)->Unit(benchmark::kMillisecond);

/// 2,000 sprites and meshes in turn, each with one of four blocks; in the view, or all beside it.
void DrawWithBlocks(benchmark::State& state, float cameraX) {
    RecordingDevice device;
    FrameRenderer renderer(device);
    const WorldStage stage;
    stage.camera->GetTransform()->SetPosition({cameraX, 0, -10});
    const auto sprite = Make<Sprite>(Make<Texture>(32, 32), Rect{});
    const auto material = Make<Material>(Material::Standard());
    material->SetInstanced(true);
    const auto block = Make<PropertyBlock>();
    for (int i = 0; i < 2000; ++i) {
        const Vector3 place{float(i * 37 % 160) / 10 - 8, float(i * 61 % 90) / 10 - 4.5f, float(i * 17 % 50)};
        Ref<Renderer> thing;
        if (i % 2) {
            thing = WorldStage::Add<SpriteRenderer>(place);
            thing.As<SpriteRenderer>()->SetSprite(sprite);
        } else {
            thing = WorldStage::Add<MeshRenderer>(place);
            thing.As<MeshRenderer>()->SetMesh(Mesh::Quad());
            // 32 texels at a hundred to the unit, as large as the sprite's texture.
            thing->GetTransform()->SetLocalScale({0.32f, 0.32f, 1});
            thing->SetSharedMaterial(material);
        }
        // Items 0 and 1 get a red of 0, items 2 and 3 get 0.25, and so on up to 0.75, so each
        // value is shared by sprites and meshes.
        block->SetColor(PropertyId("_Color"), {float(i / 2 % 4) / 4, 1, 1, 1});
        thing->SetPropertyBlock(block.Get());
        thing->SetSortingOrder(i * 13 % 19);
    }
    for (auto _ : state) {
        device.Forget();
        renderer.DrawFrame();
    }
    state.counters["draws"] = double(device.Draws().size());
}
BENCHMARK_CAPTURE(DrawWithBlocks, InView, 0)->Unit(benchmark::kMillisecond);
// From x = 100 the nearest thing is 92 units aside, so this measures the cost of leaving things
// out.
BENCHMARK_CAPTURE(DrawWithBlocks, OutOfView, 100)->Unit(benchmark::kMillisecond);

/// 2,000 list cells of an icon under a label of 12 letters.
void DrawLabels(benchmark::State& state) {
    RecordingDevice device;
    Batcher batcher(device);
    const auto icons = Make<Texture>(64, 64), font = Make<Texture>(64, 64);
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> triangles;
    for (std::uint32_t i = 0; i < 12; ++i) {
        const auto x = float(i);
        vertices.insert(vertices.end(),
                        {{{x, 0}, {}, {}}, {{x, 2}, {}, {}}, {{x + 1, 2}, {}, {}}, {{x + 1, 0}, {}, {}}});
        for (const std::uint32_t corner : {0, 1, 2, 2, 3, 0})
            triangles.push_back(i * 4 + corner);
    }
    DrawList list;
    // Cells stand 15 by 3 apart, 40 in a row, and a label is 12 by 2, so no cell touches another;
    // the last one, at 585, 147, is still in view. An icon is the first letter's quad and lies
    // under its label, so within a cell the order counts.
    for (int i = 0; i < 2000; ++i)
        for (const bool isLabel : {false, true})
            list.Add({.vertices = std::span(vertices).first(isLabel ? 48 : 4),
                      .triangles = std::span(triangles).first(isLabel ? 72 : 6),
                      .toWorld = Matrix4::Compose({float(i % 40) * 15, float(i / 40) * 3, 0}, {}, {1, 1, 1}),
                      .texture = isLabel ? font.Get() : icons.Get()});
    const View view{.pass = {.width = 600, .height = 150},
                    .viewProjection = Matrix4::Orthographic(0, 600, 0, 150, -1, 1)};
    for (auto _ : state) {
        device.Forget();
        batcher.Draw(list, view);
    }
    state.counters["draws"] = double(device.Draws().size());
}
BENCHMARK(DrawLabels)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace halcyon
