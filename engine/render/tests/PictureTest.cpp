/*
 * Covers pictures on their way from encoded bytes to texels, textures and packed pages. Encoding
 * and decoding are checked against each other first, then what a texture does with bad, oversized
 * or already drawn content, and last how sprites share one page. The final test goes through
 * content files, where a texture's settings change its texels but not those of the picture it
 * names.
 */
#include <gtest/gtest.h>

#include "engine/asset/tests/TestContent.h"
#include "engine/core/Error.h"
#include "engine/render/Picture.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/TexturePacker.h"

namespace halcyon {

TEST(PictureTest, ReadsBackWhatItWrites) {
    Picture picture(3, 2, {10, 20, 30, 40});
    picture.At(0, 0) = {255, 0, 0, 255};
    EXPECT_EQ(DecodePicture(EncodePng(picture)).texels, picture.texels);
    // Without alpha the 40 is not stored, and the texel comes back opaque.
    EXPECT_EQ(DecodePicture(EncodePng(picture, false)).At(2, 1), Color32(10, 20, 30, 255));

    Picture halves(16, 16, {255, 255, 255, 255});
    for (int x = 0; x < 16; ++x)
        for (int y = 0; y < 8; ++y)
            halves.At(x, y) = {0, 0, 0, 255};
    // JPEG loses detail, so the texels are compared with limits, away from the border between the
    // halves.
    const Picture read = DecodePicture(EncodeJpeg(halves, 90));
    EXPECT_LT(read.At(5, 2).g, 20);  // the lower half stays below
    EXPECT_GT(read.At(5, 13).g, 235);
}

TEST(PictureTest, RefusesDamagedFiles) {
    const std::string file = EncodePng(Picture(20, 20, {1, 2, 3, 4}));
    std::string huge = file;
    // A PNG has 8 bytes of signature, then 4 of length and 4 of type, so the width starts at byte
    // 16, highest byte first. The picture now claims 0x10000014 texels across.
    huge[16] = 0x10;  // the width's highest byte
    for (const std::string& damaged : {std::string(), std::string("GIF89a"), file.substr(0, 45), huge})
        EXPECT_THROW(DecodePicture(damaged), Error);

    Texture texture(Picture(2, 2, {9, 9, 9, 9}));
    // A failed load returns false and keeps the old texels; a good one replaces the size too.
    EXPECT_FALSE(texture.LoadImage("no picture"));
    EXPECT_EQ(texture.GetTexel(1, 1), Color32(9, 9, 9, 9));
    EXPECT_TRUE(texture.LoadImage(file));
    EXPECT_EQ(texture.GetWidth(), 20);
}

TEST(PictureTest, RefusesWhatTheDeviceCannotHold) {
    // No call below is given this device, yet its limit of 64 holds for textures made while it
    // lives.
    struct SmallDevice : RecordingDevice {
        int GetLongestSide() const override { return 64; }
    } const device;
    Texture texture(64, 1);
    EXPECT_FALSE(texture.LoadImage(EncodePng(Picture(1, 65))));
    EXPECT_EQ(texture.GetWidth(), 64);
    EXPECT_TRUE(texture.LoadImage(EncodePng(Picture(1, 64))));
    EXPECT_THROW(Texture(65, 1), Error);
}

TEST(PictureTest, ATextureOfAFileStaysReadableOnceItIsDrawn) {
    RecordingDevice device;
    const Color32 red(255, 0, 0, 255), blue(0, 0, 255, 255);
    const Picture picture(2, 2, red);
    const auto texture = Make<Texture>(picture, EncodePng(picture));
    texture->Prepare(device);
    EXPECT_TRUE(texture->IsReadable());
    // The write must reach the readable copy even after Prepare, and change just the one texel.
    texture->Write({0, 0, 1, 1}, &blue);
    EXPECT_EQ(texture->GetTexel(0, 0), blue);
    EXPECT_EQ(texture->GetTexel(1, 1), red);
    texture->DropReadableCopy();
    EXPECT_FALSE(texture->IsReadable());
}

TEST(PictureTest, PacksSeveralIntoOne) {
    std::vector<Picture> pictures;
    // Sizes run from 20 x 50 to 53 x 28, and each picture has its own red, so a texel tells whose
    // it is.
    for (int i = 0; i < 12; ++i)
        pictures.emplace_back(20 + i * 3, 50 - i * 2, Color32(std::uint8_t(i * 20), 0, 0, 255));
    std::vector<Ptr<Sprite>> sprites;
    for (const Picture& picture : pictures)
        sprites.push_back(Make<Sprite>(Make<Texture>(picture), Rect{}));

    EXPECT_TRUE(PackSprites({}, 2, 64).places.empty());
    for (const int largest : {256, 64}) {  // roomy, and too small without shrinking
        const auto [texture, rects] = PackSprites(sprites, 2, largest);
        const Texture& page = *texture;
        ASSERT_EQ(rects.size(), pictures.size());
        EXPECT_LE(page.GetWidth(), largest);
        // Places are fractions of the page. Both axes are scaled by its width, which holds only
        // for a square page.
        const auto side = float(page.GetWidth());
        for (std::size_t i = 0; i < rects.size(); ++i) {
            const Rect r{rects[i].x * side, rects[i].y * side, rects[i].width * side, rects[i].height * side};
            // On the small page the pictures shrink, so sizes are compared on the large one alone.
            if (largest == 256) {
                EXPECT_EQ(r.width, float(pictures[i].width));
            }
            // The maximum lies just past the last texel, hence the step back by one.
            for (const Vector2 corner : {r.Min(), r.Max() - Vector2{1, 1}})
                EXPECT_EQ(page.GetTexel(int(corner.x + 0.5f), int(corner.y + 0.5f)), pictures[i].texels[0])
                    << i;
            for (std::size_t j = 0; j < i; ++j) {  // two texels apart
                const Rect o{rects[j].x * side, rects[j].y * side, rects[j].width * side,
                             rects[j].height * side};
                // Two places are apart if a gap lies on one of the four sides. 1.9 instead of 2
                // allows for rounding.
                EXPECT_TRUE(r.Right() + 1.9f < o.x || o.Right() + 1.9f < r.x || r.Top() + 1.9f < o.y ||
                            o.Top() + 1.9f < r.y);
            }
        }
    }
}

using TextureFileTest = ContentTest;

TEST_F(TextureFileTest, HasSettingsOfItsOwnAndPacksWithStraightColours) {
    const Color32 written{200, 100, 0, 128};
    OpenTestFiles({{"A.png", EncodePng(Picture(2, 2, written))},
                   {"A.texture", R"({"picture": "A.png", "repeat": true, "premultiplied": true})"}});
    const Ptr<Sprite> sprite = Assets::Load<Sprite>("A.texture");
    EXPECT_TRUE(sprite->GetTexture()->GetInfo().isRepeated);
    // Colour is multiplied by alpha: 200 * 128 / 255 is about 100, and 100 * 128 / 255 about 50.
    EXPECT_EQ(sprite->GetTexture()->GetTexel(0, 0), Color32(100, 50, 0, 128));
    EXPECT_EQ(Assets::Load<Texture>("A.png")->GetTexel(0, 0), written);

    // Packing divides by alpha again: 100 * 255 / 128 is about 199, hence the tolerance of 1.
    EXPECT_NEAR(PackSprites({&sprite, 1}, 2, 64).texture->GetTexel(0, 0).r, written.r, 1);
}

}  // namespace halcyon
