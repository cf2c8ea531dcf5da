/*
 * Draws masked, clipped and faded panels through the GL renderer and checks the pixels that come
 * back. A test arranges rectangles on the stage, then ColorsAt draws a frame and turns chosen
 * points into a string of letters to compare. Points are picked on either side of an edge, so a
 * wrong mask changes a letter.
 */
#include "engine/render/tests/GlTest.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1}, kWhite{1, 1, 1, 1};

class MaskTest : public GlTest {
protected:
    void SetUp() override {
        GlTest::SetUp();
        // The base class has to set up first, since the stage is made only if there is a renderer.
        if (m_Renderer) m_Stage = std::make_unique<UiStage>(kSide, kSide);
    }
    void TearDown() override { m_Stage.reset(); }

    /// A mask with the shape of a triangle: the lower right half of its rectangle.
    RectTransform& AddMask(Rect place, Transform* parent = nullptr) {
        Picture triangle(16, 16, {255, 255, 255, 0});
        // Row 0 is opaque all the way and row 15 in its last texel alone. Stretched over a square,
        // the mask lets through the points whose x exceeds their y.
        for (int y = 0; y < 16; ++y)
            for (int x = y; x < 16; ++x)
                triangle.At(x, y).a = 255;
        Image& image = m_Stage->Add<Image>(place, parent);
        image.SetSprite(Make<Sprite>(Make<Texture>(triangle), Rect()));
        image.GetObject()->AddComponent<Mask>()->SetShowsGraphic(false);
        return image.GetRectTransform();
    }

    /// The first letters of the colours at these points.
    std::string ColorsAt(std::initializer_list<Vector2> points) {
        m_Renderer->DrawFrame();
        const Picture shot = Shot();
        std::string colors;
        for (Vector2 point : points) {
            const Color32 color = shot.At(int(point.x), int(point.y));
            // White has to be tested before red and green, as it would pass for either. Dim
            // colours and the background end up as a dot.
            colors += color.r > 200 && color.g > 200 ? 'w'
                      : color.r > 200                ? 'r'
                      : color.g > 200                ? 'g'
                      : color.b > 200                ? 'b'
                                                     : '.';
        }
        return colors;
    }

    std::unique_ptr<UiStage> m_Stage;
};

TEST_F(MaskTest, ShowsContentInItsShapeAlone) {
    RectTransform& mask = AddMask({0, 0, 32, 32});
    m_Stage->Add({-10, -10, 90, 90}, kRed, &mask);
    EXPECT_EQ(ColorsAt({{24, 8}, {8, 24}, {40, 8}}), "r..");
    m_Stage->Add({0, 0, 10, 64}, kBlue);  // after the mask: not masked
    EXPECT_EQ(ColorsAt({{24, 8}, {8, 24}}), "rb");
    mask.GetComponent<Mask>()->SetShowsGraphic(true);
    mask.GetChild(0)->GetObject()->SetActive(false);
    // The white shape itself now shows at (24, 8), while (16, 24) lies outside it and right of the
    // blue strip.
    EXPECT_EQ(ColorsAt({{24, 8}, {16, 24}}), "w.");
}

TEST_F(MaskTest, MasksOverAndInOneAnotherKeepTheirShapes) {
    RectTransform& outer = AddMask({0, 0, 64, 64});
    // Half as wide as it is high, this triangle holds the points with y below 2x: (20, 30) is
    // inside it but outside the outer one, where y must stay below x.
    RectTransform& inner = AddMask({0, 0, 32, 64}, &outer);
    m_Stage->Add({0, 0, 64, 64}, kRed, &inner);
    m_Stage->Add({50, 0, 14, 64}, kGreen, &outer);  // after the inner one
    //                in both   inner only  outer only  after     outside
    EXPECT_EQ(ColorsAt({{24, 8}, {20, 30}, {40, 20}, {56, 20}, {56, 62}}), "r..g.");

    // A sibling of the outer mask, not its child, so its shape must start afresh instead of being
    // combined with the earlier ones.
    RectTransform& above = AddMask({32, 0, 32, 32});
    m_Stage->Add({0, 0, 64, 64}, kBlue, &above);
    //                in it    in the first alone
    EXPECT_EQ(ColorsAt({{56, 8}, {40, 24}, {56, 40}}), "b.g");
}

TEST_F(MaskTest, RectMasksCutAndMeet) {
    RectTransform& outer = m_Stage->Box({8, 8, 32, 32});
    outer.GetObject()->AddComponent<RectMask>();
    RectTransform& inner = m_Stage->Box({16, 16, 32, 32}, &outer);
    inner.GetObject()->AddComponent<RectMask>();
    // The outer box spans 8 to 40 and the inner one 24 to 56, so red may appear from 24 up to 40.
    m_Stage->Add({-50, -50, 200, 200}, kRed, &inner);
    EXPECT_EQ(ColorsAt({{30, 30}, {24, 24}, {39, 39}, {23, 30}, {41, 30}}), "rrr..");
    inner.SetAnchoredPosition({40, 0});  // apart
    EXPECT_EQ(ColorsAt({{30, 30}, {50, 20}}), "..");
}

TEST_F(MaskTest, GroupsFadeTogether) {
    RectTransform& outer = m_Stage->Box({0, 0, 64, 64});
    outer.GetObject()->AddComponent<CanvasGroup>()->SetAlpha(0.5f);
    RectTransform& inner = m_Stage->Box({0, 0, 64, 64}, &outer);
    inner.GetObject()->AddComponent<CanvasGroup>()->SetAlpha(0.5f);
    m_Stage->Add({0, 0, 64, 64}, kWhite, &inner);
    // Asks for no points; the call is there to draw the frame that Shot reads. Half of a half
    // leaves 255 / 4, about 64.
    ColorsAt({});
    EXPECT_NEAR(Shot().At(5, 5).g, 64, 1);
}

}  // namespace halcyon
