/*
 * Builds the meshes of images and polylines on a small stage and checks them by signed area, index
 * count and texture coordinates, without drawing a frame. The two subclasses at the top run the
 * mesh update at once and hand out the result, which AreaOf then adds up. Other tests ask the
 * fixture's image whether a pointer hits it, or which size it takes from its sprite.
 */
#include <gtest/gtest.h>

#include "engine/layout/ContentSizeFitter.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/Polyline.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {

// These let tests look at what was built.
class OpenImage : public Image {
    HALCYON_CLASS(OpenImage, Image)
public:
    GraphicMesh& Build() {
        UpdateMesh();
        return Mesh();
    }
};
HALCYON_DESCRIBE(OpenImage) {}

class OpenPolyline : public Polyline {
    HALCYON_CLASS(OpenPolyline, Polyline)
public:
    GraphicMesh& Build() {
        UpdateMesh();
        return Mesh();
    }
};
HALCYON_DESCRIBE(OpenPolyline) {}

/// The surface of all triangles; negative for those that wind the wrong way.
static float AreaOf(GraphicMesh& mesh) {
    float area = 0;
    const std::vector<std::uint32_t>& indices = mesh.Indices();
    for (std::size_t i = 0; i < indices.size(); i += 3) {
        const Vector3 a = mesh.Vertices()[indices[i]].position, b = mesh.Vertices()[indices[i + 1]].position,
                      c = mesh.Vertices()[indices[i + 2]].position;
        // Twice the signed area, positive for clockwise corners with y upwards: (0, 0), (0, 1),
        // (1, 1) gives 1 * 1 - 0 * 1 = 1, so an area of 0.5. The check below allows for rounding
        // in triangles without area.
        const float twice = (b.y - a.y) * (c.x - a.x) - (b.x - a.x) * (c.y - a.y);
        EXPECT_GE(twice, -0.001f);
        area += twice / 2;
    }
    return area;
}

class ImageTest : public testing::Test {
protected:
    /// 20 × 20, opaque but for the border of 4 on the left; it lies at (10, 10) of its texture.
    static Ptr<Sprite> MakeSprite() {
        Picture picture(40, 40, {255, 255, 255, 255});
        // The sprite starts at column 10, so the faint columns up to 13 cover its first four.
        // Their alpha of 20 is about 0.08 of full.
        for (int y = 0; y < 40; ++y)
            for (int x = 0; x < 14; ++x)
                picture.At(x, y).a = 20;
        return Make<Sprite>(Make<Texture>(picture), Rect{10, 10, 20, 20}, Vector2{0.5f, 0.5f},
                            Vector4{4, 4, 4, 4});
    }

    UiStage m_Stage;
    // Initialised from m_Stage, which must therefore be declared before it.
    OpenImage& m_Image = m_Stage.Add<OpenImage>({0, 0, 80, 40});
};

TEST_F(ImageTest, APlainOneCarriesTheTexturesOfItsMaterial) {
    const Rect rect = m_Image.GetRectTransform().GetRect();
    for (const Vertex& vertex : m_Image.Build().Vertices())
        EXPECT_EQ(vertex.uv, (vertex.position.XY() - rect.Min()) * Vector2(1 / rect.width, 1 / rect.height));
}

TEST_F(ImageTest, SlicesKeepTheBorder) {
    m_Image.SetSprite(MakeSprite());
    m_Image.SetKind(ImageKind::Sliced);
    GraphicMesh& mesh = m_Image.Build();
    EXPECT_EQ(mesh.Indices().size(), 9u * 6);
    EXPECT_FLOAT_EQ(AreaOf(mesh), 80 * 40);
    for (const Vertex& vertex : mesh.Vertices())
        if (vertex.position.x == 4) {
            // The border ends at texel 10 + 4 = 14 of a texture 40 wide.
            EXPECT_FLOAT_EQ(vertex.uv.x, 14.0f / 40);
        }

    // Borders of 4 + 4 do not fit into a width of 4, so the middle column drops out: two columns
    // by three rows leave 6 quads.
    m_Image.GetRectTransform().SetSizeDelta({4, 40});  // no room: the borders share it
    EXPECT_EQ(m_Image.Build().Indices().size(), 6u * 6);
    EXPECT_FLOAT_EQ(AreaOf(m_Image.Build()), 4 * 40);
}

TEST_F(ImageTest, FillsItsShare) {
    m_Image.SetKind(ImageKind::Filled);
    for (FillMethod method : {FillMethod::Horizontal, FillMethod::Radial})
        for (float amount : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
            m_Image.SetFillMethod(method);
            m_Image.SetFillAmount(amount);
            EXPECT_NEAR(AreaOf(m_Image.Build()), amount * 80 * 40, 0.01f) << int(method) << " " << amount;
        }
    m_Image.SetFillAmount(7);
    EXPECT_EQ(m_Image.GetFillAmount(), 1);
}

TEST_F(ImageTest, FaintPointsLetPointersThrough) {
    m_Image.SetSprite(MakeSprite());
    const auto hit = [&](float x) { return m_Image.Contains({x, 20}, m_Stage.camera.Get()); };
    EXPECT_TRUE(hit(2));
    m_Image.SetHitThreshold(0.1f);
    // The plain image stretches 20 texels over 80 units, so the 4 faint ones reach up to x = 16,
    // between the two points tested.
    EXPECT_FALSE(hit(15));  // a fifth of 80 is faint
    EXPECT_TRUE(hit(17));
    m_Image.SetKind(ImageKind::Sliced);
    // Slicing keeps the border at 4 units, so the faint part now ends between 3 and 5.
    EXPECT_FALSE(hit(3));
    EXPECT_TRUE(hit(5));
    EXPECT_FALSE(hit(80));
}

TEST_F(ImageTest, OverrideStandsInForTheSprite) {
    const Ptr<Sprite> own = MakeSprite(), other = Make<Sprite>(Make<Texture>(7, 9), Rect());
    m_Image.SetSprite(own);
    m_Image.SetOverrideSprite(other);
    m_Image.SetNativeSize();
    EXPECT_EQ(m_Image.GetRectTransform().GetSize(), (Vector2{7, 9}));
    // Without an override the getter answers with the image's own sprite, not with null.
    m_Image.SetOverrideSprite(nullptr);
    EXPECT_EQ(m_Image.GetOverrideSprite(), own);
    m_Image.SetNativeSize();
    EXPECT_EQ(m_Image.GetRectTransform().GetSize(), (Vector2{20, 20}));

    m_Image.GetObject()->AddComponent<ContentSizeFitter>()->SetHorizontalFit(ContentFit::Preferred);
    // Settles the layout for the first sprite, so that the next rebuild shows whether a new
    // override marks the layout by itself.
    Layout::RebuildMarked();
    m_Image.SetOverrideSprite(other);
    Layout::RebuildMarked();
    EXPECT_EQ(m_Image.GetRectTransform().GetSize(), (Vector2{7, 20}));
}

TEST_F(ImageTest, LinesKeepTheirThickness) {
    auto& line = m_Stage.Add<OpenPolyline>({0, 0, 100, 100});
    line.SetThickness(2);
    // Points are fractions of the rectangle, so the path is 50 + 50 = 100 long. The repeated point
    // makes a segment without length, which must add nothing to the area.
    line.SetPoints({{0, 0}, {0.5f, 0}, {0.5f, 0}, {0.5f, 0.5f}});
    EXPECT_NEAR(AreaOf(line.Build()), (2 + 1) * 100, 0.01f);  // and soft edges
}

}  // namespace halcyon
