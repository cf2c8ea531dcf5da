/*
 * Checks which renderers reach the device and how their draws are sorted, batched and filled. Each
 * test places objects in a small world, draws a frame into a recording device and reads back the
 * draw calls, buffers and material values. The screen is square and the view 10 units wide, which
 * the places in the tests rely on.
 */
#include <gtest/gtest.h>

#include "engine/render/CombineMeshes.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/Screen.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/tests/WorldStage.h"

namespace halcyon {

class RendererTest : public testing::Test, protected WorldStage {
protected:
    RendererTest() { Screen::SetSize(100, 100); }

    // All sprites share one picture, so nothing but sorting, blocks or materials can keep them
    // from being drawn together.
    Ref<SpriteRenderer> AddSprite(Vector3 place) {
        const auto renderer = Add<SpriteRenderer>(place);
        renderer->SetSprite(m_Sprite);
        return renderer;
    }
    Ref<MeshRenderer> AddQuad(Vector3 place, Ptr<Material> material = nullptr) {
        const auto renderer = Add<MeshRenderer>(place);
        renderer->SetMesh(Mesh::Quad());
        renderer->SetSharedMaterial(material);
        return renderer;
    }
    const std::vector<DrawCall>& Draw() {
        // Draws of earlier frames are dropped first, so counts and indices are those of this
        // frame.
        m_Device.Forget();
        m_Renderer.DrawFrame();
        return m_Device.Draws();
    }

    RecordingDevice m_Device;
    FrameRenderer m_Renderer{m_Device};
    Ptr<Sprite> m_Sprite = Make<Sprite>(Make<Texture>(100, 100), Rect{});
    const int m_Color = PropertyId("_Color");
};

TEST_F(RendererTest, IsSeenOnlyInsideTheViewAndItsLayers) {
    // The view reaches 5 units to each side and the sprite half a unit more, so the limit is 5.5.
    // The camera stands at z = -10: -11 is behind it, and 995 is 1005 away, past the far plane at
    // 1000.
    const std::pair<Vector3, bool> cases[] = {{{0, 0, 0}, true},     {{5.4f, 0, 0}, true},
                                              {{5.6f, 0, 0}, false}, {{0, -5.6f, 0}, false},
                                              {{0, 0, -11}, false},  {{0, 0, 995}, false}};
    const auto sprite = AddSprite({});
    for (const auto& [place, isSeen] : cases) {
        sprite->GetTransform()->SetPosition(place);
        EXPECT_EQ(Draw().size(), isSeen ? 1u : 0u);
        EXPECT_EQ(sprite->WasSeen(), isSeen) << place.x << " " << place.y << " " << place.z;
    }
    sprite->GetTransform()->SetPosition({});
    // This takes the first layer, the sprite's, out of the mask.
    camera->SetCullingMask(~1);
    Draw();
    EXPECT_FALSE(sprite->WasSeen());
}

TEST_F(RendererTest, AViewOverrideMovesTheFrustum) {
    // Everything moves 2 to the left as the camera sees it, so the origin is 5 - 2 = 3 from the
    // left plane and 5 + 2 = 7 from the right one. Near and far stay at 10 - 0.3 = 9.7 and 1000 -
    // 10 = 990.
    camera->SetView(Matrix4::Compose({-2, 0, 0}, {}, {1, 1, 1}) * camera->GetView());
    const float distances[] = {3, 7, 5, 5, 9.7f, 990};  // of the origin
    for (std::size_t i = 0; i < 6; ++i)
        EXPECT_NEAR(camera->GetFrustum().planes[i].DistanceTo({}), distances[i], 0.01f) << i;
    EXPECT_NEAR(camera->WorldToViewportPoint({2, 0, 0}).x, 0.5f, 1e-5f);
    camera->ResetView();
    EXPECT_NEAR(camera->GetFrustum().planes[0].DistanceTo({}), 5, 0.01f);
}

TEST_F(RendererTest, WhatHasGoneLeavesNothingOnTheDevice) {
    AddSprite({});
    Draw();
    // Counted after a frame, so what the sprite and the renderer itself need is included. The
    // fixture still holds the sprite after the world is cleared, so its texture stays.
    const int living = m_Device.LivingThings();
    const auto quad = AddQuad({});
    // A mesh of its own, not the shared cube, goes away with the quad.
    quad->SetMesh(Make<Mesh>(Mesh::Cube().Get()));
    quad->GetMaterial()->SetTexture(PropertyId("_MainTex"), Make<Texture>(2, 2));
    Draw();
    EXPECT_GT(m_Device.LivingThings(), living);
    World::Clear();
    EXPECT_EQ(m_Device.LivingThings(), living);
}

TEST_F(RendererTest, KindsInterleaveBySortingOrder) {
    AddSprite({})->SetSortingOrder(3);
    AddSprite({})->SetSortingOrder(1);
    AddQuad({})->SetSortingOrder(2);
    const auto& draws = Draw();
    ASSERT_EQ(draws.size(), 3u);
    // Both sprites use the same vertex buffer, but the quad sorted between them keeps them from
    // becoming one draw.
    EXPECT_EQ(draws[0].vertices, draws[2].vertices);
    EXPECT_NE(draws[0].vertices, draws[1].vertices);
}

TEST_F(RendererTest, BlocksLeaveOthersAloneAndEqualOnesBatch) {
    const auto block = Make<PropertyBlock>();
    block->SetColor(m_Color, {0.5f, 0, 0, 1});
    AddSprite({-2, 0, 0});
    const auto first = AddSprite({0, 0, 0}), second = AddSprite({2, 0, 0});
    first->SetPropertyBlock(block.Get());
    second->SetPropertyBlock(block.Get());
    block->Clear();  // they have copies
    // The plain sprite is one draw, and the two with equal blocks are the other.
    ASSERT_EQ(Draw().size(), 2u);
    EXPECT_EQ(m_Device.MaterialValue(0, 0).x, 1);
    EXPECT_EQ(m_Device.MaterialValue(1, 0).x, 0.5f);

    // The block is empty by now and counts like none, so all three sprites fit in one draw.
    first->SetPropertyBlock(block.Get());
    second->SetPropertyBlock(nullptr);
    EXPECT_EQ(Draw().size(), 1u);
}

TEST_F(RendererTest, ACrowdWithOwnMaterialsIsOneDraw) {
    // The property is declared per instance, so its value travels in the instance data and
    // different materials can still share a draw.
    const auto shared =
        Make<Material>(Make<Shader>("instance _Play 7 0 0 0\npass Forward\nfullscreen\nvoid main() {}"));
    shared->SetInstanced(true);
    const int play = PropertyId("_Play");
    for (int i = 0; i < 3; ++i) {
        const auto model = AddQuad({float(i), 0, 0}, shared);
        model->GetMaterial()->SetFloat(play, float(i));
        // Asking again must return the same copy; a fresh one would have lost the value.
        EXPECT_EQ(model->GetMaterial()->GetFloat(play), float(i)) << "copied once";
        EXPECT_NE(model->GetSharedMaterial(), shared);
    }
    EXPECT_EQ(shared->GetFloat(play), 7);
    ASSERT_EQ(Draw().size(), 1u);
    const DrawCall& call = m_Device.Draws()[0];
    const auto* instances = reinterpret_cast<const InstanceData*>(m_Device.Content(call.instances).data());
    EXPECT_EQ(instances[call.firstInstance + 2].values[0].x, 2);
}

TEST_F(RendererTest, TilesAreCutAtTheSize) {
    const auto sprite = AddSprite({});
    sprite->SetTiled(true);
    sprite->SetSize({2.5f, 1});
    // A tile is 1 unit wide, so 2.5 units need three quads of 6 indices, the last one cut in half.
    ASSERT_EQ(Draw().at(0).indexCount, 18u);
    const auto* vertices =
        reinterpret_cast<const Vertex*>(m_Device.Content(m_Device.Draws()[0].vertices).data());
    // Vertex 10 is a right corner of the third quad: it ends at 2.5 / 2 = 1.25 and shows the
    // picture up to 0.5.
    EXPECT_EQ(vertices[10].position.x, 1.25f);
    EXPECT_EQ(vertices[10].uv.x, 0.5f);
    // An enormous size must hit the limit on quads instead of asking for endless vertices.
    sprite->SetSize({1e9f, 1e9f});
    EXPECT_LE(Draw().at(0).indexCount, DrawItem::kMostQuads * 6);
}

TEST_F(RendererTest, ALooseMeshLastsOneFrame) {
    FrameRenderer::DrawMesh(Mesh::Cube(), {}, Material::Standard(), Layer::Default);
    EXPECT_EQ(Draw().size(), 1u);
    EXPECT_EQ(Draw().size(), 0u);
}

TEST_F(RendererTest, CombinedSkinsFollowTheirOwnBones) {
    const auto part = Make<Mesh>(Mesh::Quad().Get());
    part->SetSkin(std::vector<BoneWeight>(4), {Matrix4()});
    const CombineEntry entries[] = {{part, 0, {}}, {part, 0, Matrix4::Compose({0, 2, 0}, {}, {1, 1, 1})}};
    // Merged, the parts form one submesh; kept apart below, the second part's indices start at 4,
    // after the first quad's vertices.
    EXPECT_EQ(CombineMeshes(entries, true)->GetSubMeshCount(), 1);

    const auto skinned = Add<SkinnedMeshRenderer>({100, 0, 0});
    skinned->SetMesh(CombineMeshes(entries, false));
    // The first part has no bone and stays with the renderer at x = 100. The second follows a bone
    // at the world's origin.
    skinned->SetBones({nullptr, SceneObject::New("bone")->GetTransform()});
    const Ptr<Mesh> posed = skinned->BakeMesh();
    EXPECT_EQ(posed->GetTriangles(1)[0], 4u);
    EXPECT_TRUE(Near(posed->GetVertices()[0].position, Vector3(-0.5f, -0.5f, 0)));
    // Baked places are relative to the renderer: corner -0.5 less 100 gives -100.5, and -0.5
    // raised by the entry's 2 gives 1.5.
    EXPECT_TRUE(Near(posed->GetVertices()[4].position, Vector3(-100.5f, 1.5f, 0)));
    EXPECT_EQ(Draw().size(), 1u) << "the bone takes a part into view";
}

}  // namespace halcyon
