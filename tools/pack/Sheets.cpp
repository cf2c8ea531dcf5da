/*
 * Joins small pictures into sheets, so that many sprites share one texture. JoinPictures goes over
 * the assets twice: first it gathers the pictures by the sheet folder that the rules give, then
 * Sheets lays them out, turns each picture asset into a sprite that shows its part, and remembers
 * where it went. The second pass uses those places to point hand-written sprites at the sheets.
 * The built-in file is left out of both passes.
 */
#include "tools/pack/Sheets.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <span>

#include "engine/asset/PackJson.h"
#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "engine/render/TexturePacker.h"

namespace halcyon {
namespace {

constexpr int kLargestSide = 2048;  // of a texture, on every graphics card

/// Around each picture its outermost texels come twice: there, smoothing finds what it would beyond the end
/// of a texture.
constexpr int kEdge = 1;

Picture WithEdge(const Picture& picture) {
    Picture wide(picture.width + 2 * kEdge, picture.height + 2 * kEdge);
    // A picture of 4 by 2 becomes 6 by 4. Column 0 asks for -1 and gets 0, column 5 asks for 4 and
    // gets 3, the last one; the corners are filled in the same way.
    for (int y = 0; y < wide.height; ++y)
        for (int x = 0; x < wide.width; ++x)
            wide.At(x, y) = picture.At(std::clamp(x - kEdge, 0, picture.width - 1),
                                       std::clamp(y - kEdge, 0, picture.height - 1));
    return wide;
}

struct Joined {
    PlannedBundle* bundle;
    std::size_t index;  ///< of its asset there
};

class Sheets {
public:
    /// In one sheet; in several where it would be too large.
    void Join(const std::string& folder, std::span<const Joined> joined,
              std::span<const Ptr<Sprite>> pictures) {
        // Each round takes as many pictures from the front as fit, so both spans must stay in the
        // same order. It ends only if at least one fits each time, which is why JoinPictures
        // leaves out those larger than a sheet.
        for (int number = 1; !joined.empty(); ++number) {
            const std::size_t count = CountFitting(pictures, 0, kLargestSide);
            Lay(folder + "/Sheet" + Text::From(number) + ".png", joined.first(count), pictures.first(count));
            joined = joined.subspan(count), pictures = pictures.subspan(count);
        }
    }

    /// Sprites that people have written show the same part of the picture as before.
    void Redirect(BundleWriter::Asset& asset, const std::string& file) const {
        // Read again from its source, because the bytes in the asset are packed already.
        Json sprite = Json::Parse(Files::ReadText(file));
        const Json texture = std::as_const(sprite)["texture"];
        if (texture.GetKind() != Json::Kind::Text) return;
        const auto place = m_Places.find(Text::ToLower(texture.Text()));
        if (place == m_Places.end()) return;
        Point(sprite, place->second);
        asset.bytes = PackJson(sprite);
    }

private:
    // In texels of the sheet, without the edge around the picture.
    struct Place {
        std::string sheet;
        int x, y, width, height;
    };

    void Lay(const std::string& sheet, std::span<const Joined> joined,
             std::span<const Ptr<Sprite>> pictures) {
        const auto [texture, places] = PackSprites(pictures, 0, kLargestSide);
        // Places come as fractions of the sheet's side, and the width serves for both directions.
        // With a side of 256, 0.125 is texel 32; rounding keeps a float just below it from
        // becoming 31.
        const auto texels = [side = float(texture->GetWidth())](float length) {
            return int(std::lround(length * side));
        };
        int height = 0;
        for (std::size_t i = 0; i < joined.size(); ++i) {
            const Rect& place = places[i];
            // The sheet is cut off above the highest picture. Since the places are in texels and
            // counted from zero, the cut does not move them.
            height = std::max(height, texels(place.Top()));
            const Place inside{sheet, texels(place.x) + kEdge, texels(place.y) + kEdge,
                               texels(place.width) - 2 * kEdge, texels(place.height) - 2 * kEdge};
            Json sprite = Json::EmptyObject();
            Point(sprite, inside);
            BundleWriter::Asset& asset = joined[i].bundle->assets[joined[i].index];
            m_Places[Text::ToLower(asset.name)] = inside;
            // The asset keeps its name and changes only its kind and bytes, so whatever names the
            // picture now finds the sprite.
            asset = {asset.name, ".sprite", PackJson(sprite), {}};
        }
        // The sheet goes to the bundle of its first picture. Where others come from another
        // bundle, CheckContent later notes that their bundle needs this one. Adding at the end
        // leaves the kept indexes valid.
        PlannedBundle& bundle = *joined.front().bundle;
        const Picture used = texture->GetPicture({0, 0, texture->GetWidth(), height});
        bundle.Add(bundle.files[joined.front().index], sheet, ".png", EncodePng(used));
    }

    static void Point(Json& sprite, const Place& place) {
        const Json part = std::as_const(sprite)["rect"];
        // A sprite without a part, or with a width of zero or less, shows the whole picture.
        // Otherwise its part moves along: [2, 3, 10, 8] of a picture at 33, 1 becomes [35, 4, 10,
        // 8].
        const bool isWhole = !part || part[2].Number() <= 0;
        Json rect;
        rect.Add(isWhole ? place.x : place.x + part[0].Number());
        rect.Add(isWhole ? place.y : place.y + part[1].Number());
        rect.Add(isWhole ? Json(place.width) : part[2]);
        rect.Add(isWhole ? Json(place.height) : part[3]);
        sprite["texture"] = place.sheet;
        sprite["rect"] = std::move(rect);
    }

    std::map<std::string, Place> m_Places;  // of the pictures, by name in lower case
};

}  // namespace

void JoinPictures(const BundleRules& rules, std::vector<PlannedBundle>& bundles, Problems& problems) {
    const auto forEach = [&](const auto& visit) {
        for (PlannedBundle& bundle : std::span(bundles).subspan(1))  // behind the built-in file
            for (std::size_t i = 0; i < bundle.assets.size(); ++i) {
                // An Error is told as a problem of the one asset, and the pass goes on with the
                // next.
                try {
                    visit(bundle, i);
                } catch (const Error& error) {
                    problems.Add(bundle.SourceOf(i), error.Message());
                }
            }
    };

    struct Folder {
        std::vector<Joined> joined;
        std::vector<Ptr<Sprite>> pictures;  ///< with their edges
    };
    std::map<std::string, Folder> folders;
    forEach([&](PlannedBundle& bundle, std::size_t i) {
        const BundleWriter::Asset& asset = bundle.assets[i];
        const std::string folder = asset.kind == ".png" ? rules.FindSheet(asset.name) : "";
        if (folder.empty()) return;
        const Picture picture = WithEdge(DecodePicture(asset.bytes));
        // A picture too large for a sheet keeps its own texture. The edge counts: a side of 2046
        // becomes 2048 and still fits, while 2047 does not.
        if (std::max(picture.width, picture.height) > kLargestSide) return;
        folders[folder].joined.push_back({&bundle, i});
        folders[folder].pictures.push_back(Make<Sprite>(Make<Texture>(picture), Rect{}));
    });

    Sheets sheets;
    for (const auto& [path, folder] : folders)
        sheets.Join(path, folder.joined, folder.pictures);
    // A second pass, because a sprite may name a picture from any folder and all places have to be
    // known first.
    forEach([&](PlannedBundle& bundle, std::size_t i) {
        // Goes by the source file and not by the kind: joined pictures are of the kind ".sprite"
        // now too, but their sources are pictures and cannot be parsed as Json.
        if (bundle.files[i].ends_with(".sprite")) sheets.Redirect(bundle.assets[i], bundle.files[i]);
    });
}

}  // namespace halcyon
