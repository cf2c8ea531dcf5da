/*
 * Turns a sprite into triangles: a whole rectangle, nine slices about a border, a bar or a sector.
 * Setters that go through Change mark a build only when the value differs, and a new sprite marks
 * the layout too, since the preferred size comes from it. BuildMesh and IsHitAt share
 * GetPictureRect and SlicedSprite, so that hits are looked up with the same placement that is
 * drawn. The override sprite, while set, replaces the sprite in all of this.
 */
#include "engine/ui/Image.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

/// Where the border of a sliced picture ends, along one axis: in the rectangle and in the picture, 0…1 there.
struct Slices {
    // Four edges in rising order; slice i lies between edges i and i + 1.
    std::array<float, 4> place, part;

    Slices(float start, float length, float pictureLength, float before, float after) {
        // Borders that do not fit are shrunk by the same factor. With borders of 20 and 40 in a
        // length of 30 it is 0.5: they take 10 and 20, and the middle is empty. Their share of the
        // picture stays whole.
        const float shrink = before + after > length ? length / (before + after) : 1;
        place = {start, start + before * shrink, start + length - after * shrink, start + length};
        part = {0, before / pictureLength, 1 - after / pictureLength, 1};
    }

    // The way back from a point in the rectangle to the picture. With places 0, 10, 90, 100 and
    // parts 0, 0.25, 0.75, 1, point 30 lies in the middle slice and gives 0.25 + 0.5 * 20 / 80 =
    // 0.375.
    float PartAt(float point) const {
        int slice = 0;
        // Stops at the last slice, so a point on the far edge still belongs to one. An empty slice
        // is passed over when another follows it.
        while (slice < 2 && point >= place[std::size_t(slice) + 1])
            ++slice;
        const auto i = std::size_t(slice);
        const float length = place[i + 1] - place[i];
        return length > 0 ? part[i] + (part[i + 1] - part[i]) * (point - place[i]) / length : part[i];
    }
};

struct SlicedSprite {
    Slices x, y;

    SlicedSprite(const Rect& rect, const Sprite& sprite)
        : x(rect.x, rect.width, sprite.GetRect().width, sprite.GetBorder().x, sprite.GetBorder().z),
          y(rect.y, rect.height, sprite.GetRect().height, sprite.GetBorder().y, sprite.GetBorder().w) {}
};

// Maps a part given in 0…1 onto the whole: {0.25, 0, 0.5, 1} of {10, 0, 200, 50} is {60, 0, 100,
// 50}. With a part of no size, Min() of the result is a single mapped point.
Rect PartOf(const Rect& whole, const Rect& part) {
    return {whole.x + part.x * whole.width, whole.y + part.y * whole.height, part.width * whole.width,
            part.height * whole.height};
}

void BuildSliced(GraphicMesh& mesh, const Rect& rect, const Sprite& sprite, Color32 color) {
    const SlicedSprite slices(rect, sprite);
    const auto& [px, tx] = slices.x;
    const auto& [py, ty] = slices.y;
    const int first = mesh.GetVertexCount();
    // Sixteen corners, column by column, shared by neighbouring slices: the one at x, y is number
    // 4 * x + y from the first.
    for (std::size_t x = 0; x < 4; ++x)
        for (std::size_t y = 0; y < 4; ++y)
            mesh.AddVertex({px[x], py[y]}, color, PartOf(sprite.GetOuterUv(), {tx[x], ty[y], 0, 0}).Min());
    for (std::size_t x = 0; x < 3; ++x)
        for (std::size_t y = 0; y < 3; ++y) {
            // Slices without an area get no triangles, but their corners exist all the same, or
            // the numbering would break.
            if (px[x + 1] <= px[x] || py[y + 1] <= py[y]) continue;
            const int corner = first + int(4 * x + y);
            // One further is the corner above, four further the one to the right. Slice x = 1, y =
            // 2 starts at corner 6 and has the triangles 6, 7, 11 and 11, 10, 6.
            mesh.AddTriangle(corner, corner + 1, corner + 5);
            mesh.AddTriangle(corner + 5, corner + 4, corner);
        }
}

/// The sector that a hand passes on its way round from the top, as triangles about the centre.
void BuildSector(GraphicMesh& mesh, const Rect& rect, const Rect& uv, Color32 color, float amount) {
    static constexpr float turn = 6.2831855f;
    // The hand passes them after one, three, five and seven eighths, as in a square: angles stretch along.
    static constexpr std::array<Vector2, 4> corners{{{1, 1}, {1, 0}, {0, 0}, {0, 1}}};
    // Vertex 0 is the centre, and from the third vertex on each one closes a triangle with it and
    // the vertex before. This needs a mesh that was empty at the start.
    const auto add = [&](Vector2 part) {
        const Rect place = PartOf(rect, {part.x, part.y, 0, 0}), texture = PartOf(uv, {part.x, part.y, 0, 0});
        mesh.AddVertex(place.Min(), color, texture.Min());
        if (const int count = mesh.GetVertexCount(); count > 2) mesh.AddTriangle(0, count - 2, count - 1);
    };
    add({0.5f, 0.5f});
    add({0.5f, 1});
    // For an amount of 0.5 the hand is at 4 eighths: it has passed the corners at 1 and 3, not the
    // one at 5. The sector then ends at the middle of the lower edge.
    for (std::size_t i = 0; i < corners.size() && amount * 8 > float(2 * i + 1); ++i)
        add(corners[i]);
    // The longer of the two components is stretched to 0.5, which puts the end of the hand on the
    // edge of the square. Sine and cosine are not both near 0, so the division holds.
    const float x = std::sin(amount * turn), y = std::cos(amount * turn),
                reach = 0.5f / std::max(std::abs(x), std::abs(y));
    add({0.5f + x * reach, 0.5f + y * reach});
}

}  // namespace

// ---- Properties ----

template <class T>
void Image::Change(T& field, T value) {
    if (field == value) return;
    field = std::move(value);
    MarkVerticesDirty();
}

void Image::SetSprite(Ptr<Sprite> sprite) {
    // Compared here, because Change takes the pointer over and the old one is gone afterwards.
    if (sprite != m_Sprite) MarkLayoutDirty();
    Change(m_Sprite, std::move(sprite));
}
void Image::SetOverrideSprite(Ptr<Sprite> sprite) {
    if (sprite != m_OverrideSprite) MarkLayoutDirty();
    Change(m_OverrideSprite, std::move(sprite));
}
void Image::SetKind(ImageKind kind) {
    Change(m_Kind, kind);
}
void Image::SetFillMethod(FillMethod method) {
    Change(m_FillMethod, method);
}
void Image::SetFillAmount(float amount) {
    // Clamped before it is compared: setting 1.5 on a full image changes nothing and costs no
    // build.
    Change(m_FillAmount, Clamp01(amount));
}

void Image::SetNativeSize() {
    if (!GetOverrideSprite()) return;
    RectTransform& rect = GetRectTransform();
    rect.SetSizeWithCurrentAnchors(RectTransform::Horizontal, GetOverrideSprite()->GetRect().width);
    rect.SetSizeWithCurrentAnchors(RectTransform::Vertical, GetOverrideSprite()->GetRect().height);
}

float Image::GetPreferredWidth() const {
    return GetOverrideSprite() ? GetOverrideSprite()->GetRect().width : -1;
}
float Image::GetPreferredHeight() const {
    return GetOverrideSprite() ? GetOverrideSprite()->GetRect().height : -1;
}

// ---- Drawing ----

Texture* Image::GetDrawnTexture() const {
    return GetOverrideSprite() ? GetOverrideSprite()->GetTexture().Get() : nullptr;
}

Rect Image::GetPictureRect() const {
    Rect rect = GetRectTransform().GetRect();
    // Simple and filled pictures keep their aspect when asked to; sliced ones fill the rectangle.
    if (!m_PreservesAspect || m_Kind == ImageKind::Sliced || !GetOverrideSprite()) return rect;
    const Vector2 picture = GetOverrideSprite()->GetRect().Size(), pivot = GetRectTransform().GetPivot();
    // Keeps the divisions below from meeting a zero size; written this way, it catches NaN as
    // well.
    if (!(picture.x > 0 && picture.y > 0)) return rect;
    // A picture of 50 × 50 in 200 × 100 gets the scale 2 and the size 100 × 100. The 100 units
    // left over are shared out by the pivot: at 0.5 it moves 50 to the right.
    const float scale = std::min(rect.width / picture.x, rect.height / picture.y);
    const Vector2 size = picture * scale, room = rect.Size() - size;
    return {rect.x + room.x * pivot.x, rect.y + room.y * pivot.y, size.x, size.y};
}

void Image::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    const Ptr<Sprite>& sprite = GetOverrideSprite();
    const Rect rect = GetPictureRect(), uv = sprite ? sprite->GetOuterUv() : Rect{0, 0, 1, 1};
    if (m_Kind == ImageKind::Sliced && sprite && sprite->GetBorder() != Vector4()) {
        BuildSliced(mesh, rect, *sprite, GetColor());
    } else if (m_Kind != ImageKind::Filled || m_FillAmount == 1) {
        mesh.AddRect(rect, uv, GetColor());
    } else if (m_FillMethod == FillMethod::Horizontal) {
        // Also when it is empty: as long as a bar has the same triangles, a canvas sends only their corners.
        const Rect part{0, 0, m_FillAmount, 1};
        // The same share is cut from rectangle and texture, so the picture is uncovered and not
        // squeezed.
        mesh.AddRect(PartOf(rect, part), PartOf(uv, part), GetColor());
    } else if (m_FillAmount > 0) {
        BuildSector(mesh, rect, uv, GetColor(), m_FillAmount);
    }
}

bool Image::IsHitAt(Vector2 point) const {
    const Ptr<Sprite>& sprite = GetOverrideSprite();
    // Without a threshold or readable texels the whole rectangle is hit.
    if (m_HitThreshold <= 0 || !sprite || !sprite->GetTexture() || !sprite->GetTexture()->IsReadable())
        return true;
    const Rect rect = GetPictureRect(), texels = sprite->GetRect();
    // The point is inside the graphic's rectangle, but may lie in the room beside a picture that
    // keeps its aspect.
    if (!rect.Contains(point)) return false;
    Vector2 part{(point.x - rect.x) / rect.width, (point.y - rect.y) / rect.height};
    if (m_Kind == ImageKind::Sliced) {
        const SlicedSprite slices(rect, *sprite);
        part = {slices.x.PartAt(point.x), slices.y.PartAt(point.y)};
    }
    const Color32 texel = sprite->GetTexture()->GetTexel(int(texels.x + part.x * texels.width),
                                                         int(texels.y + part.y * texels.height));
    // A threshold of 0.5 stands for 127.5: alpha 128 is hit, 127 lets the pointer through.
    return float(texel.a) >= m_HitThreshold * 255;
}

HALCYON_DESCRIBE(Image) {
    type.Stored("sprite", &Image::m_Sprite)
        .Stored("kind", &Image::m_Kind)
        .Stored("fillMethod", &Image::m_FillMethod)
        .Stored("fillAmount", &Image::m_FillAmount)
        .Stored("preservesAspect", &Image::m_PreservesAspect)
        .Stored("hitThreshold", &Image::m_HitThreshold)
        .Property("sprite", &Image::GetSprite, &Image::SetSprite)
        .Property("overrideSprite", &Image::GetOverrideSprite, &Image::SetOverrideSprite)
        .Property("kind", &Image::GetKind, &Image::SetKind)
        .Property("fillAmount", &Image::GetFillAmount, &Image::SetFillAmount)
        .Property("hitThreshold", &Image::GetHitThreshold, &Image::SetHitThreshold)
        .Method("SetNativeSize", &Image::SetNativeSize);
}

}  // namespace halcyon
