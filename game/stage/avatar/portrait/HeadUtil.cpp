/*
 * Packs the sprites of several images into one texture, shows the images from it and stores it for
 * the next time. CombineSprites writes a picture and a text with one line for each piece;
 * GetHeadSprite reads the picture, then the text, and cuts the sprites out again. ReadPiece
 * mirrors the line that CombineSprites formats, so the two must change together. Stored data is
 * checked on reading, and one bad line discards the whole entry.
 */
#include "game/stage/avatar/portrait/HeadUtil.h"

#include <cmath>

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "engine/render/TexturePacker.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "framework/storage/LocalStorageFacade.h"

namespace halcyon {

namespace {

using Piece = HeadUtil::HeadSpriteInfo;
using enum FileType;

constexpr LocalStorageType kStorage = LocalStorageType::PersistentData;
constexpr const char* kFolder = "SpriteCache";
constexpr int kGap = 2;

// The key "12|40" gives "SpriteCache/12,40.png" and "SpriteCache/12,40_rects.config". The bar is
// replaced because some platforms do not allow it in file names.
std::string PathOf(const std::string& key, FileType type) {
    return Format("{0}/{1}{2}", kFolder, Text::Replace(key, "|", ","),
                  type == png ? ".png" : "_rects.config");
}

// Expects name, x, y, width, height and scale, as in "hair,2,2,64,48,0.5". Fields after the sixth
// are ignored; fewer than six throw.
Piece ReadPiece(std::string_view line, const Ptr<Texture>& atlas) {
    const std::vector<std::string_view> fields = Text::Split(line, ",");
    if (fields.size() < 6) throw Error(Format("too few fields in \"{0}\"", line));
    const auto number = [&](std::size_t field) { return Text::Parse<float>(fields[field]); };
    const Rect rect{number(1), number(2), number(3), number(4)};
    const float scale = number(5);
    // Each comparison is false for a NaN, so such numbers fail here as well as those that reach
    // past the edge.
    const bool isInside = rect.x >= 0 && rect.y >= 0 && rect.width > 0 && rect.height > 0 &&
                          rect.Right() <= float(atlas->GetWidth()) && rect.Top() <= float(atlas->GetHeight());
    // ShowIn divides by the scale, so zero, infinity and NaN are refused along with negative
    // values.
    if (!isInside || !std::isnormal(scale) || scale < 0)
        throw Error(Format("\"{0}\" is no piece of its picture", line));
    return {Make<Sprite>(atlas, rect), scale, rect, std::string(fields[0])};
}

HeadUtil::Pieces ReadPieces(std::string_view text, const Ptr<Texture>& atlas) {
    HeadUtil::Pieces all;
    XLogger::Guard([&] {
        std::vector<Piece> pieces;
        for (const std::string_view line : Text::Split(text, "\n"))
            pieces.push_back(ReadPiece(line, atlas));
        // Handed over only once every line has been read; if one throws, `all` stays empty and the
        // caller gets nothing rather than half a head.
        all = std::move(pieces);
    });
    return all;
}

}  // namespace

void Piece::ShowIn(Image& layer) const {
    // The sprite goes first, since the native size is taken from it. A piece shrunk from 100 to 50
    // texels has the scale 0.5, so its layer is scaled by 2 and looks 100 wide again.
    layer.SetSprite(sprite);
    layer.SetNativeSize();
    layer.GetTransform()->SetLocalScale(Vector3(1, 1, 1) / scale);
}

bool HeadUtil::HasCache(const std::string& key) {
    const auto exists = [&](FileType type) {
        return Files::Exists(LocalStorageFacade::GetFullLocalStoragePath(PathOf(key, type), kStorage));
    };
    // The two files are saved separately, so one can be there without the other; only both make an
    // entry.
    return exists(png) && exists(config);
}

void HeadUtil::GetHeadSprite(const std::string& key, const Callback<void(const Pieces&)>& then) {
    // `then` is not called in this case, so a caller that needs an answer has to ask HasCache
    // first.
    if (!HasCache(key)) return;
    // Captured by value: `key` and `then` are references that may be gone by the time the read
    // ends. The inner callback holds the texture in the same way.
    LocalStorageFacade::ReadStorageFileAsync(
        PathOf(key, png), kStorage, [=](bool, const std::optional<Bytes>& picture) {
            const Ptr<Texture> atlas = Make<Texture>();
            if (!picture || !atlas->LoadImage(picture->data)) return then(std::nullopt);
            atlas->DropReadableCopy();
            LocalStorageFacade::ReadStorageFileAsync(
                PathOf(key, config), kStorage, [=](bool, const std::optional<Bytes>& text) {
                    then(text ? ReadPieces(text->data, atlas) : std::nullopt);
                });
        });
}

void HeadUtil::CombineSprites(const std::vector<Ref<Image>>& images, const std::string& key) {
    if (images.empty()) return;
    std::vector<Ptr<Sprite>> sprites;
    for (const Ref<Image>& image : images) {
        // Thrown before any image is touched, so a missing sprite leaves all of them as they were.
        if (!image || !image->GetSprite() || !image->GetSprite()->GetTexture())
            throw Error("a layer has no sprite");
        sprites.push_back(image->GetSprite());
    }
    const PackedSprites packed = PackSprites(sprites, kGap, s_AtlasSide);
    const Ptr<Texture>& atlas = packed.texture;

    std::vector<std::string> lines;
    const auto width = float(atlas->GetWidth()), height = float(atlas->GetHeight());
    for (std::size_t i = 0; i < images.size(); ++i) {
        const Rect& uv = packed.places[i];
        // The packer's places are shares of the texture: 0.25 of a width of 512 is texel 128.
        const Rect rect{uv.x * width, uv.y * height, uv.width * width, uv.height * height};
        // The packed width over the whole texels of the source: 50 from a source 100.5 wide gives
        // 0.5, since the fraction is dropped first.
        const Piece piece{Make<Sprite>(atlas, rect), rect.width / std::trunc(sprites[i]->GetRect().width),
                          rect, images[i]->GetObject()->GetName()};
        piece.ShowIn(*images[i]);
        // The name must hold neither a comma nor a line break, because reading splits on both.
        // XUIHead finds the layer again by this name.
        lines.push_back(Format("{0},{1},{2},{3},{4},{5}", piece.partName, rect.x, rect.y, rect.width,
                               rect.height, piece.scale));
    }

    // The images show the new texture by now, so a failure to store costs only the entry.
    XLogger::Guard([&] {
        if (!LocalStorageFacade::CreateDirectory(kFolder, kStorage)) return;
        LocalStorageFacade::SaveAsync(PathOf(key, png), atlas->EncodeToPNG(), kStorage, true, {});
        LocalStorageFacade::SaveAsync(PathOf(key, config), Text::Join(lines, "\n"), kStorage, true, {});
    });
}

HALCYON_DESCRIBE_AS(HeadUtil::HeadSpriteInfo, "HeadUtil.HeadSpriteInfo") {
    type.Property("sprite", &Piece::sprite)
        .Property("scale", &Piece::scale)
        .Property("rect", &Piece::rect)
        .Property("partName", &Piece::partName);
}
HALCYON_DESCRIBE(HeadUtil) {
    using Self = HeadUtil;
    type.Method("SetHeadQuality", &Self::SetHeadQuality)
        .Method("HasCache", &Self::HasCache)
        .Method("GetHeadSprite", &Self::GetHeadSprite)
        .Method("CombineSprites", &Self::CombineSprites);
}

}  // namespace halcyon
