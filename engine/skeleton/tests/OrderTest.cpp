/*
 * Checks that sorting orders alone decide what is drawn over what, across different kinds of
 * renderer. Six things with a texture each are collected together with a way to set their order,
 * then drawn in all 720 arrangements. The textures of the recorded draw calls must match the
 * arrangement.
 */
#include <algorithm>
#include <array>
#include <functional>

#include "engine/particles/ParticleSystem.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/tests/WorldStage.h"
#include "engine/skeleton/RenderSeparator.h"
#include "engine/skeleton/tests/SkeletonStage.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RawImage.h"

namespace halcyon {

using WorldOrderTest = SkeletonStage;

/// All lie on one spot, and each is known by its texture.
TEST_F(WorldOrderTest, AllKindsInterleaveBySortingOrder) {
    RecordingDevice device;
    FrameRenderer frames(device);
    const WorldStage stage;
    Screen::SetSize(100, 100);
    const int mainTexture = PropertyId("_MainTex");
    const auto newSprite = [] { return Make<Sprite>(Make<Texture>(100, 100), Rect{}); };

    struct Thing {
        Ptr<Texture> texture;
        std::function<void(int)> setOrder;
    };
    std::vector<Thing> things;
    const auto add = [&](auto sorted, Ptr<Texture> texture) {
        // The handle types differ, so each is captured in a function of one common type.
        things.push_back({texture, [sorted](int order) { sorted->SetSortingOrder(order); }});
    };

    const auto sprite = stage.Add<SpriteRenderer>();
    sprite->SetSprite(newSprite());
    add(sprite, sprite->GetSprite()->GetTexture());

    const auto mesh = stage.Add<MeshRenderer>();
    mesh->SetMesh(Mesh::Quad());
    add(mesh, Make<Texture>(1, 1));
    mesh->GetMaterial()->SetTexture(mainTexture, things.back().texture);

    const auto particles = stage.Add<ParticleSystem>();
    particles->sprite = newSprite();
    // Three particles must still come out as one draw, since one is expected for each thing.
    particles->bursts = {{.count = 3}};
    particles->Simulate(0.01f);
    add(particles, particles->sprite->GetTexture());

    // "cut" lies between the red body and the blue eye, so the doll yields two parts with
    // different textures.
    m_Doll->SetSeparatorSlots({"cut"});
    for (const Ref<SkeletonPart>& part : m_Doll->GetObject()->AddComponent<RenderSeparator>()->GetParts())
        add(part, part->GetSharedMaterial()->GetTexture(mainTexture));

    const Ref<SceneObject> board = SceneObject::New("Board", RectTransform::StaticType());
    const auto canvas = board->AddComponent<Canvas>();
    canvas->SetKind(CanvasKind::World);
    add(canvas, Make<Texture>(1, 1));
    board->AddComponent<RawImage>()->SetTexture(things.back().texture);

    // Must start sorted: `next_permutation` reports false once it wraps round to this arrangement,
    // which ends the loop after all have been seen.
    std::array<std::size_t, 6> backToFront{0, 1, 2, 3, 4, 5};
    do {
        std::vector<GpuTexture> expected, drawn;
        for (const std::size_t i : backToFront) {
            // The count so far is the place from the back, so the orders run from -3 to 2 and take
            // in negative ones and 0.
            things.at(i).setOrder(int(expected.size()) - 3);
            expected.push_back(things[i].texture->Prepare(device));
        }
        // Drops the calls of the round before, so that only this frame is compared.
        device.Forget();
        frames.DrawFrame();
        for (const DrawCall& call : device.Draws())
            drawn.push_back(call.textures[0]);
        // Compares the number of draws too, so one that is missing or split also fails.
        ASSERT_EQ(drawn, expected);
    } while (std::ranges::next_permutation(backToFront).found);
}

}  // namespace halcyon
