/*
 * Draws through the GL device and compares single pixels with what the scene should give. Tests
 * either put quads into the overlay with Add and take a shot of the frame with Draw, or let a
 * camera or a command list paint into a render texture and read that back. Row 0 of a picture is
 * its lowest, for textures and shots alike.
 */
#include "engine/render/Camera.h"
#include "engine/render/CommandList.h"
#include "engine/render/KeptTriangles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/tests/GlTest.h"
#include "engine/render/tests/TestQuad.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {

constexpr Color32 Red(255, 0, 0), Green(0, 255, 0), Blue(0, 0, 255), Black(0, 0, 0);

/// Overlay items are placed in pixels from the lower left.
class GlDeviceTest : public GlTest {
protected:
    void Add(const TestQuad& quad, const std::function<void(DrawItem&)>& change = {}) {
        DrawItem item = quad.Item();
        if (change) change(item);
        m_Renderer->GetOverlay().Add(item);
    }
    Picture Draw() {
        m_Renderer->DrawFrame();
        return Shot();
    }
};

TEST_F(GlDeviceTest, PutsPicturesTheRightWayUp) {
    Picture corners(2, 2, Black);
    corners.At(0, 0) = Red, corners.At(1, 0) = Green, corners.At(0, 1) = Blue;
    const auto texture = Make<Texture>(TextureInfo{.width = 2, .height = 2, .isSmooth = false});
    texture->Write({0, 0, 2, 2}, corners.texels.data());
    // Each of the 2 by 2 texels covers 16 pixels, so 4 falls into the first and 28 into the
    // second. Without smoothing their colours do not mix.
    const TestQuad quad({0, 0, 32, 32});
    Add(quad, [&](DrawItem& item) { item.texture = texture.Get(); });
    const Picture shot = Draw();
    EXPECT_EQ(shot.At(4, 4), Red);
    EXPECT_EQ(shot.At(28, 4), Green);
    EXPECT_EQ(shot.At(4, 28), Blue);
    EXPECT_EQ(shot.At(40, 4), Black);
    // Written as a PNG and read again, green is still at the lower right, so both ways agree on
    // the order of the rows.
    EXPECT_EQ(DecodePicture(EncodePng(shot)).At(28, 4), Green);
}

TEST_F(GlDeviceTest, BlendsGlyphsByTheirAlpha) {
    const auto glyph = Make<Texture>(TextureInfo{.width = 1, .height = 1, .format = TexelFormat::Alpha8});
    const std::uint8_t half = 128;
    glyph->Write({0, 0, 1, 1}, &half);
    const TestQuad ground({0, 0, 64, 64}, Blue), text({0, 0, 64, 64}, Red);
    Add(ground);
    Add(text, [&](DrawItem& item) { item.texture = glyph.Get(); });
    const Color32 pixel = Draw().At(10, 10);
    // 128 of 255 is about 0.502: red comes to 128, and 127 is left of the blue.
    EXPECT_NEAR(pixel.r, 128, 1);
    EXPECT_NEAR(pixel.b, 127, 1);
    EXPECT_EQ(pixel.a, 255);
}

TEST_F(GlDeviceTest, MasksAndClips) {
    const TestQuad mask({10, 10, 20, 20}), all({0, 0, 64, 64}, Green), corner({0, 0, 64, 64}, Red);
    // The hidden quad leaves no colour and only marks its area with 8. It has to come before the
    // green one, which shows just where that mark is.
    Add(mask, [](DrawItem& item) { item.stencil = {.value = 8, .operation = 2, .isHidden = true}; });
    Add(all, [](DrawItem& item) { item.stencil = {.value = 8, .test = 3}; });
    const int clip = m_Renderer->GetOverlay().AddClip({40, 40, 0}, {50, 50, 0});
    Add(corner, [&](DrawItem& item) { item.clip = clip; });
    const Picture shot = Draw();
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x) {
            // The first pixel belongs to the area and the end does not, so a mask or clip that is
            // one pixel off fails.
            const auto isInside = [&](int from, int to) {
                return x >= from && x < to && y >= from && y < to;
            };
            ASSERT_EQ(shot.At(x, y), isInside(10, 30)   ? Green
                                     : isInside(40, 50) ? Red
                                                        : Black)
                << x << ", " << y;
        }
}

TEST_F(GlDeviceTest, ShowsFrontsAndHidesBacks) {
    const auto material = Make<Material>(Material::Standard());
    material->SetInt(PropertyId("_Cull"), 2);
    const TestQuad quad({0, 0, 64, 64}, Red);
    // The overlay has to be empty again after each frame, or the red of the first round would
    // still show in the second.
    for (const bool isTurned : {false, true}) {
        Add(quad, [&](DrawItem& item) {
            item.material = material.Get();
            // Turned about y, the quad would reach from 0 to -64. Moved by 64 it covers the same
            // pixels as before, so only its facing can make it vanish.
            if (isTurned)
                item.toWorld = Matrix4::Compose({64, 0, 0}, Quaternion::Euler({0, 180, 0}), {1, 1, 1});
        });
        EXPECT_EQ(Draw().At(32, 32), isTurned ? Black : Red);
    }
}

TEST_F(GlDeviceTest, DrawsCamerasIntoTexturesAndOntoTheScreen) {
    const auto sprite = Make<Sprite>(Ptr<Texture>(Texture::Plain({255, 255, 255, 255})), Rect{0, 0, 1, 1});
    const auto add = [&](Color color, Vector3 place) {
        const Ref<SpriteRenderer> renderer = SceneObject::New("sprite")->AddComponent<SpriteRenderer>();
        renderer->SetSprite(sprite);
        renderer->SetColor(color);
        renderer->GetTransform()->SetPosition(place);
        renderer->GetTransform()->SetLocalScale({100, 100, 100});  // one unit wide
        return renderer;
    };
    // Over each other, the red one nearer.
    add({1, 0, 0, 1}, {0, 0, 5});
    const Ref<SpriteRenderer> green = add({0, 1, 0, 1}, {0.5f, 0, 6});

    const Ref<Camera> camera = SceneObject::New("camera")->AddComponent<Camera>();
    camera->SetOrthographic(true);
    camera->SetOrthographicSize(1);
    camera->SetBackground({0, 0, 1, 1});
    const auto check = [](const Picture& picture) {
        EXPECT_EQ(picture.At(picture.width / 2, picture.height / 2), Red);
        // The view is 2 units high and, in a square picture, 2 wide, so 7/8 across is x = 0.75.
        // Red ends at 0.5 while green goes on to 1; in the middle both lie, and the nearer red
        // wins.
        EXPECT_EQ(picture.At(picture.width * 7 / 8, picture.height / 2), Green);
        EXPECT_EQ(picture.At(1, 1), Blue);
    };
    check(Draw());

    const auto target = Make<RenderTexture>(32, 32, 16);
    camera->SetTarget(target);
    // A disabled camera takes no part in the frames, but Render still has to paint its picture.
    camera->SetEnabled(false);
    camera->Render();
    check(target->Read());

    green->GetObject()->SetLayer(Layer::Player);
    camera->SetCullingMask(~(1 << int(Layer::Player)));
    camera->Render();
    // 28 of 32 is the 7/8 where green was before its layer was masked out.
    EXPECT_EQ(target->Read().At(28, 16), Blue);
    World::Clear();
}

TEST_F(GlDeviceTest, PaintsStampsIntoAMask) {
    // One channel, without clearing in between; a draw keeps the values it was written down with.
    const auto shader = Make<Shader>(R"(
float _BrushAlpha 1
float _ZTest 8
pass Forward
vertex
void main() { gl_Position = ClipPosition(); }
fragment
out vec4 color;
void main() { color = vec4(_BrushAlpha); }
)");
    const auto brush = Make<Material>(shader);
    const auto quad = Make<Mesh>();
    quad->SetVertices(
        {{{0, 0}, {0, 0}, {}}, {{0, 1}, {0, 1}, {}}, {{1, 0}, {1, 0}, {}}, {{1, 1}, {1, 1}, {}}});
    quad->SetTriangles({0, 1, 2, 3, 2, 1});
    quad->DropReadableCopy();
    const auto mask = Make<RenderTexture>(20, 10, 0, TexelFormat::Alpha8);

    CommandList commands("paint");
    commands.SetTarget(mask);
    commands.ClearTarget(true, true, {0, 0, 0, 0});
    commands.Run();
    const auto stamp = [&](float x, float alpha) {
        // The brush changes again before the run. A draw that only referred to it would paint both
        // stamps with 0.4.
        brush->SetFloat(PropertyId("_BrushAlpha"), alpha);
        commands.DrawMesh(quad, Matrix4::Compose({x, 0, 0}, {}, {50, 50, 50}), brush);
    };
    commands.SetTarget(mask);
    // 200 by 100 units on 20 by 10 texels make ten units a texel, so a stamp of 50 covers columns
    // 0 to 4 or 10 to 14 and rows 0 to 4. An alpha of 0.4 is stored as 102.
    commands.SetViewProjection({}, Matrix4::Orthographic(0, 200, 0, 100, -1, 1));
    stamp(0, 1);
    stamp(100, 0.4f);
    commands.Run();

    const Picture painted = mask->Read();
    EXPECT_EQ(painted.At(2, 2).r, 255);
    EXPECT_EQ(painted.At(7, 2).r, 0);
    EXPECT_EQ(painted.At(12, 2).r, 102);
    EXPECT_EQ(painted.At(2, 7).r, 0);

    const TestQuad shown({0, 0, 64, 64}, Green);  // read, it is white of that alpha
    Add(shown, [&](DrawItem& item) { item.texture = mask.Get(); });
    const Picture shot = Draw();
    // Shown on 64 pixels, a column is 3.2 wide and a row 6.4 high: the first point falls into
    // column 1, row 0 of the full stamp, the second into row 7 above it.
    EXPECT_EQ(shot.At(5, 5), Green);
    EXPECT_EQ(shot.At(5, 50), Black);
}

TEST_F(GlDeviceTest, KeptTrianglesChangeGroupByGroup) {
    const TestQuad red({0, 0, 16, 16}, Red), green({0, 0, 16, 16}, Green);
    KeptTriangles kept;
    for (const float x : {0.0f, 32.0f}) {
        // The comparison gives the number of the group, 0 for the first and 1 for the second.
        kept.Place(x > 0, {x, 0, 0});
        kept.AddGroup(red.vertices, TestQuad::kTriangles);
    }
    const auto colors = [&] {
        Add(red, [&](DrawItem& item) {
            item.vertices = {};
            item.triangles = kept.GetTriangles();
            item.kept = &kept;
            // The item has no vertices of its own, so its bounds are given: the groups cover 0 to
            // 16 and 32 to 48.
            item.keptBounds = {{0, 0}, {48, 16}};
        });
        const Picture shot = Draw();
        return std::array{shot.At(4, 4), shot.At(20, 4), shot.At(36, 4)};
    };
    EXPECT_EQ(colors(), (std::array{Red, Black, Red}));
    kept.SetVertices(1, green.vertices);
    EXPECT_EQ(colors(), (std::array{Red, Black, Green}));
    // Drawn once more without a change, as the new vertices have to last beyond the frame that
    // sent them.
    EXPECT_EQ(colors(), (std::array{Red, Black, Green}));
}

TEST_F(GlDeviceTest, SaysWhatIsWrongWithAShader) {
    // The wrong line is the sixth of the whole text but only the second of the fragment part, and
    // the message has to count from the start of the text.
    const auto source = ShaderSource::Parse(
        "pass Forward\nvertex\nvoid main() {}\nfragment\nvoid main() {\n    colour = 1;\n}\n");
    try {
        m_Device->MakeProgram(source.MakeProgram("UI/Broken", source.passes[0], 0));
        FAIL() << "compiled";
    } catch (const Error& error) {
        EXPECT_NE(error.Message().find("UI/Broken, pass Forward, fragment part"), std::string::npos)
            << error.Message();
        EXPECT_NE(error.Message().find("6("), std::string::npos) << error.Message();  // the line in the file
    }
}

}  // namespace halcyon
