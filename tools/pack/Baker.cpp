/*
 * Plays a skeleton's animations at a fixed rate and writes down where each vertex lies in each
 * frame, for a shader to replay from a float texture with a column for each vertex and a row for
 * each frame. The constructor reads the recipe, gives the clips their rows and plays them once to
 * find what shows; Write plays them again for the texels and the bones. Mesh vertices and texels
 * both follow the order of m_Pieces, so it must not change after FindPieces.
 */
#include "tools/pack/Baker.h"

#include <algorithm>
#include <cmath>

#include "engine/asset/Assets.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/skeleton/GPUAnimationAsset.h"
#include "engine/skeleton/ImagePage.h"
#include "engine/skeleton/SkeletonMesher.h"
#include "engine/skeleton/SkeletonShaders.h"
#include "engine/skeleton/SkeletonTracks.h"

namespace halcyon {
namespace {

constexpr int kLargestSide = 2048;  // of a texture, on every graphics card
constexpr int kGap = 2;
constexpr float kUnit = 1 / kSkeletonUnitsPerWorldUnit;

Json ListOf(std::initializer_list<Json> items) {
    Json list = Json::EmptyList();
    for (const Json& item : items)
        list.Add(item);
    return list;
}

Json ObjectOf(std::initializer_list<JsonMember> members) {
    return Json::OfMembers(members);
}

class Baker {
public:
    // The order counts: AddClip needs the rate, and FindPieces needs the skin and the clips, as it
    // plays them to see which attachments show.
    explicit Baker(const Json& recipe) {
        for (const JsonMember& member : recipe.Members())
            if (std::ranges::count(kFields, member.name) == 0)
                throw Error("a recipe has no field " + member.name);
        const auto asset = Assets::Load<SkeletonAsset>(recipe["skeleton"].Text());
        if (!asset) throw Error("there is no sound skeleton " + recipe["skeleton"].Text());
        m_Skeleton = Make<Skeleton>(asset);
        m_Tracks = Make<SkeletonTracks>(m_Skeleton);
        if (recipe["skin"]) m_Skeleton->SetSkinNamed(recipe["skin"].Text());
        m_Rate = float(recipe["rate"].Number());
        // Turned round so that a NaN fails as well.
        if (!(m_Rate > 0)) throw Error("the rate must be above 0");
        for (const Json& animation : recipe["animations"].Elements())
            AddClip(animation["name"].Text(), animation["loop"] && animation["loop"].Bool());
        for (const Json& bone : recipe["bones"].Elements()) {
            m_Bones.push_back(m_Skeleton->FindBone(bone.Text()));
            if (m_Bones.back() < 0) throw Error("there is no bone " + bone.Text());
        }
        FindPieces();
    }

    std::vector<BundleWriter::Asset> Write(const std::string& stem) {
        std::vector<const Attachment*> attachments;
        for (const Piece& piece : m_Pieces)
            attachments.push_back(piece.attachment);
        const ImagePage page(attachments, kLargestSide, kGap);
        Bounds bounds;
        // Fills bounds too, so it must come before DescribeMesh.
        const std::vector<Vector4> texels = SampleVertices(bounds);

        const auto file = [&](const char* kind, std::string bytes) {
            return BundleWriter::Asset{stem + kind, kind, std::move(bytes), {}};
        };
        const Json data = ObjectOf(
            {{"class", "GPUAnimationAsset"}, {"animMap", stem + ".floats"}, {"clips", DescribeClips()}});
        return {file(".mesh", PackJson(DescribeMesh(page, bounds))),
                file(".png", page.GetTexture()->EncodeToPNG()),
                file(".floats", FloatTextureFile::Write(int(m_VertexCount), texels)),
                file(".mat", PackJson(DescribeMaterial(stem))), file(".asset", PackJson(data))};
    }

private:
    static constexpr std::string_view kFields[] = {"skeleton", "skin", "rate", "animations", "bones"};

    struct Clip {
        std::string name;
        bool loops;
        int firstRow, frames;
    };
    /// An attachment that shows in some frame. In the others its vertices lie in one point.
    struct Piece {
        int slot;
        const Attachment* attachment;
        bool operator==(const Piece&) const = default;
    };

    // Clips lie one after another in the texture: 1.5 seconds at a rate of 30 take 45 rows, 0 to
    // 44, and the next clip begins at row 45. An animation without duration still gets one row.
    void AddClip(const std::string& name, bool loops) {
        const float frames = std::round(m_Tracks->SetAnimation(0, name, false)->GetDuration() * m_Rate);
        const int firstRow = m_Clips.empty() ? 0 : m_Clips.back().firstRow + m_Clips.back().frames;
        // Compared as floats before the cast, so that a huge or NaN length is turned away, not
        // converted. As the limit is strict, a clip of 0 frames at row 2047 still has room for its
        // one row.
        if (!(float(firstRow) + frames < kLargestSide))
            throw Error("there are too many frames for one texture");
        if (std::ranges::count(m_Clips, name, &Clip::name)) throw Error("it names " + name + " twice");
        m_Clips.push_back({name, loops, firstRow, std::max(int(frames), 1)});
    }

    /// A clip that does not loop stays on its last frame, so that one is the animation's very end.
    template <class Visit>
    void ForEachFrame(const Clip& clip, const Visit& visit) {
        const Ptr<TrackEntry> entry = m_Tracks->SetAnimation(0, clip.name, false);
        for (int frame = 0; frame < clip.frames; ++frame) {
            // For 45 frames at a rate of 30, a loop ends at 44 / 30 = 1.467 seconds, since at 1.5
            // it starts over. Without the loop, frame 44 shows 1.5 instead.
            entry->SetTrackTime(!clip.loops && frame + 1 == clip.frames ? entry->GetDuration()
                                                                        : float(frame) / m_Rate);
            m_Tracks->Apply();
            visit();
        }
    }

    void FindPieces() {
        for (const Clip& clip : m_Clips)
            ForEachFrame(clip, [&] {
                for (int slot = 0; slot < m_Skeleton->GetSlotCount(); ++slot) {
                    const Piece piece{slot, m_Skeleton->GetAttachment(slot)};
                    if (!piece.attachment || !piece.attachment->GetImage() ||
                        std::ranges::count(m_Pieces, piece))
                        continue;
                    m_Pieces.push_back(piece);
                    m_VertexCount += piece.attachment->GetShape().points.size();
                }
            });
        // The triangles follow the order of the pieces, so this decides what covers what. Pieces
        // of one slot keep the order in which they were first seen.
        std::ranges::stable_sort(m_Pieces, {}, &Piece::slot);
        if (m_Pieces.empty()) throw Error("its animations show nothing");
        // Each vertex is a column, so 2048 of them still fit.
        if (m_VertexCount > kLargestSide) throw Error("there are too many vertices for one texture");
    }

    // Takes the current pose and slot colour even for an attachment that the slot does not show
    // now, so callers have to check that. They also count on one vertex for each point of the
    // shape, as m_VertexCount and the uv come from the points.
    std::vector<Vertex> VerticesOf(const Piece& piece) const {
        std::vector<Vertex> vertices;
        SkeletonMesher::AddVertices(*m_Skeleton, piece.slot, *piece.attachment, kUnit,
                                    m_Skeleton->GetPose().colors[std::size_t(piece.slot)], vertices);
        return vertices;
    }

    std::vector<Vector4> SampleVertices(Bounds& bounds) {
        std::vector<Vector4> texels;
        const auto sample = [&](const Piece& piece) {
            // A hidden piece still writes its texels, all zero: without them the later columns of
            // that row would shift.
            const bool shows = m_Skeleton->GetAttachment(piece.slot) == piece.attachment;
            for (const auto& [position, uv, color] : VerticesOf(piece)) {
                // Three bytes in one float: red 255, green 128, blue 0 give 16711680 + 32768 + 0 =
                // 16744448. A float holds whole numbers of 24 bits exactly.
                const auto rgb = float(color.r << 16 | color.g << 8 | color.b);
                texels.push_back(shows ? Vector4{position.x, position.y, rgb, float(color.a) / 255}
                                       : Vector4{});
                if (shows) bounds.Add(position);
            }
        };
        for (const Clip& clip : m_Clips)
            ForEachFrame(clip, [&] { std::ranges::for_each(m_Pieces, sample); });
        return texels;
    }

    /// In the setup pose, for whoever draws it with another shader.
    Json DescribeMesh(const ImagePage& page, const Bounds& bounds) {
        m_Tracks->ClearTracks();
        m_Tracks->Apply();
        Json mesh, triangles;
        std::uint32_t first = 0;
        for (const Piece& piece : m_Pieces) {
            const AttachmentShape& shape = piece.attachment->GetShape();
            const Rect uv = page.FindSprite(*piece.attachment)->GetOuterUv();
            const bool shows = m_Skeleton->GetAttachment(piece.slot) == piece.attachment;
            for (const Vertex& vertex : VerticesOf(piece))
                mesh["vertices"].Add(shows ? ListOf({vertex.position.x, vertex.position.y, 0})
                                           : ListOf({0, 0, 0}));
            // Points are fractions of the picture's rectangle on the page: with uv.x 0.25 and
            // uv.width 0.5, a point at 0.5 lands at 0.5.
            for (const Vector2 point : shape.points)
                mesh["uv"].Add(ListOf({uv.x + uv.width * point.x, uv.y + uv.height * point.y}));
            // Triangles count from their own piece's first vertex: behind a piece of 4 points, 0,
            // 1, 2 become 4, 5, 6.
            for (const std::uint32_t point : shape.triangles)
                triangles.Add(first + point);
            first += std::uint32_t(shape.points.size());
        }
        mesh["subMeshes"].Add(triangles);
        // From all sampled frames, not from the setup pose above, as an animation may reach
        // further than that pose.
        mesh["bounds"] =
            ListOf({ListOf({bounds.min.x, bounds.min.y, 0}), ListOf({bounds.max.x, bounds.max.y, 0})});
        return mesh;
    }

    /// Left alone, it plays the first clip over and over.
    Json DescribeMaterial(const std::string& stem) const {
        // There is a first clip here, as FindPieces throws when nothing shows. Its rows begin at
        // 0.
        return ObjectOf(
            {{"shader", SkeletonShaders::kBaked},
             {"instanced", true},
             {"properties", ObjectOf({{"_MainTex", stem + ".png"},
                                      {"_AnimMap", stem + ".floats"},
                                      {"_AnimParams", ListOf({0, m_Clips.front().frames, m_Rate, 0})}})}});
    }

    // A clip is played once more for each bone. Its startIndex is its first row in the float
    // texture.
    Json DescribeClips() {
        Json clips;
        for (const Clip& clip : m_Clips) {
            Json bones = Json::EmptyList();
            for (const int bone : m_Bones)
                bones.Add(DescribeBone(clip, std::size_t(bone)));
            clips.Add(ObjectOf({{"name", clip.name},
                                {"startIndex", clip.firstRow},
                                {"length", clip.frames},
                                {"frameRate", m_Rate},
                                {"isLoop", clip.loops},
                                {"SkeletonDatas", bones}}));
        }
        return clips;
    }

    // Two rows of three for each frame: the bone's axes x and y stand in the first two columns,
    // its origin in the third. Only the origin is a place and goes through kUnit; the axes hold
    // turn and scale, which have no unit.
    Json DescribeBone(const Clip& clip, std::size_t bone) {
        Json places;
        ForEachFrame(clip, [&] {
            const auto& [x, y, origin] = m_Skeleton->GetBonePlaces()[bone];
            places.Add(ListOf({x.x, y.x, origin.x * kUnit, x.y, y.y, origin.y * kUnit}));
        });
        return ObjectOf({{"skeletonName", m_Skeleton->GetAsset()->GetBones()[bone].name},
                         {"localToWorldMatrix", places}});
    }

    Ptr<Skeleton> m_Skeleton;
    Ptr<SkeletonTracks> m_Tracks;
    float m_Rate = 0;
    std::vector<Clip> m_Clips;
    std::vector<int> m_Bones;
    std::vector<Piece> m_Pieces;  // from back to front
    std::size_t m_VertexCount = 0;
};

}  // namespace

std::vector<BundleWriter::Asset> Bake(const std::string& recipe, const std::string& stem) {
    return Baker(Json::Parse(recipe)).Write(stem);
}

}  // namespace halcyon
