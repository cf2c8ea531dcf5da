/*
 * Checks the batcher by what reaches a recording device: the order of the quads, how many draws
 * they are joined into, and the state and values of each draw. The tests with quads add them to
 * the fixture and compare the string that Draw reads back out of the recorded buffers. The
 * instancing test builds a list of its own, and the last test leaves the batcher aside and
 * prepares geometry on a device that refuses the first write.
 */
#include <cstring>
#include <deque>
#include <functional>
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/render/Batcher.h"
#include "engine/render/KeptTriangles.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/tests/TestQuad.h"

namespace halcyon {

/// Quads on a target of 100 × 100, whose world units are pixels. A quad is known by the red of its colour.
class BatcherTest : public testing::Test {
protected:
    // A deque does not move its items as it grows at the end, so the returned reference stays good
    // after later calls and a test can change the item through it.
    DrawItem& Add(std::uint8_t name, Rect rect) {
        m_Items.push_back(m_Quads.emplace_back(rect, Color32(name, 0, 0)).Item());
        return m_Items.back();
    }

    /// The names in the order in which they reach the screen, a blank between two draws.
    std::string Draw() {
        DrawList list;
        // Some quads ask for clip number 1, so the list needs more than one; all of them are the
        // same square.
        for (int i = 0; i < 3; ++i)
            list.AddClip({10, 10}, {50, 50});
        for (const DrawItem& item : m_Items)
            list.Add(item);
        m_Device.Forget();
        m_Batcher.Draw(list, m_View);

        std::string order;
        for (const DrawCall& call : m_Device.Draws()) {
            if (!order.empty()) order += ' ';
            const auto* indices =
                reinterpret_cast<const std::uint32_t*>(m_Device.Content(call.indices).data());
            const auto* vertices = reinterpret_cast<const Vertex*>(m_Device.Content(call.vertices).data());
            // A quad has six indices, so the first of every six leads to one of its corners, whose
            // red is the name: 97 gives 'a'.
            for (std::uint32_t i = 0; i < call.indexCount; i += 6)
                order += char(vertices[indices[call.firstIndex + i]].color.r);
        }
        return order;
    }

    RecordingDevice m_Device;
    Batcher m_Batcher{m_Device};
    View m_View{.pass = {.width = 100, .height = 100},
                .viewProjection = Matrix4::Orthographic(0, 100, 0, 100, -50, 50)};
    std::deque<TestQuad> m_Quads;
    std::deque<DrawItem> m_Items;
    Ptr<Texture> m_Icon = Make<Texture>(4, 4), m_Font = Make<Texture>(4, 4);
};

// Only the first quad is changed, and bca means that it is painted last, over the others. Stronger
// rules are set against weaker ones: order 1 wins over a depth of 9, which alone would put the
// quad first. No expected string has a blank, so all three share one draw even where one has a
// material of its own.
TEST_F(BatcherTest, SortsByLayerOrderQueueDistanceAndSubmission) {
    const Ptr<Material> late = Make<Material>(Material::Standard());
    late->SetRenderQueue(3001);
    struct Case {
        const char* what;
        std::function<void(DrawItem&)> change;  // of the first of three quads
        const char* order;
    };
    const Case cases[] = {
        {"nothing", [](DrawItem&) {}, "abc"},
        {"layer", [](DrawItem& a) { a.sortingLayer = 1, a.sortingOrder = -9; }, "bca"},
        {"order", [](DrawItem& a) { a.sortingOrder = 1, a.place.z = 9; }, "bca"},
        {"negative order", [](DrawItem& a) { a.sortingOrder = -1; }, "abc"},
        {"queue", [&](DrawItem& a) { a.material = late.Get(), a.place.z = 9; }, "bca"},
        {"nearer", [](DrawItem& a) { a.place.z = -0.001f; }, "bca"},
        {"farther", [](DrawItem& a) { a.place.z = 0.001f; }, "abc"},
    };
    for (const Case& test : cases) {
        m_Items.clear();
        for (const char name : {'a', 'b', 'c'})
            Add(std::uint8_t(name), {0, 0, 10, 10});
        test.change(m_Items.front());
        EXPECT_EQ(Draw(), test.order) << test.what;
    }
}

TEST_F(BatcherTest, JoinsWhatDoesNotOverlap) {
    for (int i = 0; i < 4; ++i) {  // two rows of cells, each an icon under a label
        const auto x = float(i % 2 * 20), y = float(i / 2 * 20);
        Add(std::uint8_t('a' + i), {x, y, 20, 20}).texture = m_Icon.Get();
        Add(std::uint8_t('A' + i), {x + 5, y, 10, 10}).texture = m_Font.Get();
    }
    // Icons of later cells may go ahead of earlier labels, as they do not overlap them. Cells that
    // only touch, such as 0 to 20 and 20 to 40, count as apart.
    EXPECT_EQ(Draw(), "abcd ABCD");
    Add('x', {0, 0, 100, 60}).texture = m_Icon.Get();  // covers them all
    // It has the texture of the icons, but in their draw it would end up under the labels.
    EXPECT_EQ(Draw(), "abcd ABCD x");
    Add('y', {60, 60, 10, 10}).texture = m_Font.Get();  // covers none
    // The new quad begins at 60, where the large one ends, so it may join the labels although it
    // was added last.
    EXPECT_EQ(Draw(), "abcd ABCDy x");
}

TEST_F(BatcherTest, LeavesOutWhatIsNotSeen) {
    Add('a', {0, 0, 10, 10});
    Add('b', {100, 0, 10, 10});           // beside the view
    Add('c', {60, 60, 10, 10}).clip = 1;  // outside its clip
    Add('d', {20, 20, 10, 10}).clip = 1;  // inside: needs no clipping
    Add('e', {40, 40, 20, 20}).clip = 1;  // cut
    Add('f', {0, 0, 10, 10}).layer = 5;   // of a layer that is not shown
    m_View.layers = ~(1u << 5);
    EXPECT_EQ(Draw(), "ad e");
    // The first quad has no clip and d lies inside its own, so they share a draw without one. The
    // clip of e from 10 to 50 becomes a rectangle 40 wide.
    EXPECT_EQ(m_Device.Draws()[0].clip, PixelRect());
    EXPECT_EQ(m_Device.Draws()[1].clip, (PixelRect{10, 10, 40, 40}));
}

TEST_F(BatcherTest, GivesEachDrawTheValuesOfItsMaterial) {
    const auto shader = Make<Shader>(R"(
queue 3000
keywords GRAY
float _BlurSize 2
color _Color 1 1 1 1
float _SrcBlend 5
float _Stencil 0
pass Forward
set _StencilComp 3
vertex
void main() {}
fragment
void main() {}
pass ShadowOnly
vertex
void main() {}
fragment
void main() {}
)");
    const auto plain = Make<Material>(shader), changed = Make<Material>(plain.Get());
    changed->SetFloat(PropertyId("_BlurSize"), 7);
    changed->SetInt(PropertyId("_SrcBlend"), 1);
    changed->SetInt(PropertyId("_Stencil"), 8);
    changed->EnableKeyword("GRAY");
    Add('a', {0, 0, 10, 10}).material = plain.Get();
    Add('b', {0, 0, 10, 10}).material = changed.Get();
    // Must stop the test on failure, as the lines below read two draws.
    ASSERT_EQ(Draw(), "a b");  // one draw each: the other pass is none of the scene's

    const int blurSize = shader->FindProperty(PropertyId("_BlurSize"))->offset;
    const DrawCall &first = m_Device.Draws()[0], &second = m_Device.Draws()[1];
    EXPECT_EQ(m_Device.MaterialValue(0, blurSize).x, 2);
    EXPECT_EQ(m_Device.MaterialValue(1, blurSize).x, 7);
    EXPECT_EQ(first.state.sourceBlend, 5);
    EXPECT_EQ(second.state.sourceBlend, 1);
    EXPECT_EQ(second.state.stencil, 8);
    // This value comes from the pass, which sets it itself, and not from either material.
    EXPECT_EQ(second.state.stencilTest, 3);
    EXPECT_EQ(m_Device.Program(first.program).vertexSource.find("#define GRAY"), std::string::npos);
    EXPECT_NE(m_Device.Program(second.program).vertexSource.find("#define GRAY"), std::string::npos);
}

// A material without a shader makes its quad vanish and must not make the whole drawing fail.
TEST_F(BatcherTest, DrawsNothingWithoutShader) {
    const auto material = Make<Material>();
    Add('a', {0, 0, 10, 10}).material = material.Get();
    EXPECT_EQ(Draw(), "");
}

TEST_F(BatcherTest, DrawsInstancedMeshesTogether) {
    const auto mesh = Make<Mesh>();
    mesh->SetVertices({{{0, 0}, {}, {}}, {{0, 1}, {}, {}}, {{1, 0}, {}, {}}});
    mesh->SetTriangles({0, 1, 2});
    const auto material = Make<Material>(Material::Standard());
    for (const bool isInstanced : {false, true}) {
        material->SetInstanced(isInstanced);
        DrawList list;
        for (int i = 0; i < 5; ++i)
            list.Add({.mesh = mesh.Get(),
                      .toWorld = Matrix4::Compose({float(i) * 10, 0, 0}, {}, {1, 1, 1}),
                      .material = material.Get()});
        m_Device.Forget();
        m_Batcher.Draw(list, m_View);
        EXPECT_EQ(m_Device.Draws().size(), isInstanced ? 1u : 5u);
        const DrawCall& last = m_Device.Draws().back();
        EXPECT_EQ(last.instanceCount, isInstanced ? 5u : 1u);
        const auto* instances =
            reinterpret_cast<const InstanceData*>(m_Device.Content(last.instances).data());
        // The last column of the matrix rows holds the place, and the last mesh stands at 4 * 10 =
        // 40. The index finds it both in one draw of five instances and in the last of five draws.
        EXPECT_EQ(instances[last.firstInstance + last.instanceCount - 1].rows[0].w, 40);
    }
}

// A write that throws must not leave the geometry marked as sent, or the second Prepare would send
// nothing and the buffers would stay empty. The device is full again for the second kind of
// geometry, so both go through the failure.
TEST(LastingGeometry, IsSentLaterIfTheDeviceHasNoRoomNow) {
    struct FullDevice : RecordingDevice {
        bool isFull = true;
        std::span<std::byte> BeginWrite(GpuBuffer buffer, std::size_t size) override {
            if (isFull) throw Error("full");
            return RecordingDevice::BeginWrite(buffer, size);
        }
    } device;
    const TestQuad quad({0, 0, 16, 16});
    KeptTriangles kept;
    kept.AddGroup(quad.vertices, TestQuad::kTriangles);
    const auto mesh = Make<Mesh>();
    mesh->SetVertices({{{0, 0}, {}, {}}, {{0, 1}, {}, {}}, {{1, 0}, {}, {}}});
    mesh->SetTriangles({0, 1, 2});
    const std::function<void(DrawCall&)> preparations[]{
        [&](DrawCall& call) { kept.Prepare(device, call); },
        [&](DrawCall& call) { mesh->Prepare(device, 0, call); },
    };
    for (const auto& prepare : preparations) {
        DrawCall call;
        device.isFull = true;
        EXPECT_THROW(prepare(call), Error);
        device.isFull = false;
        prepare(call);
        EXPECT_FALSE(device.Content(call.vertices).empty());
        EXPECT_FALSE(device.Content(call.indices).empty());
    }
}

}  // namespace halcyon
