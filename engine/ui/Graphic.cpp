/*
 * Builds the triangles of a graphic when a mark or a new rectangle asks for it, and works out the
 * matrix that they are drawn with. Setters and hooks only leave marks; UpdateMesh looks at them
 * later, builds, and measures the bounds. Place follows the transform and, once the graphic rests,
 * moves its edges onto whole pixels. Hits go by the rectangle first and by the shape after it.
 */
#include "engine/ui/Graphic.h"

#include <cmath>

#include "engine/core/Error.h"
#include "engine/layout/Layout.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

namespace halcyon {

void GraphicMesh::AddRect(const Rect& place, const Rect& uv, Color32 color) {
    // Taken before the corners are added, so that the indices fit a mesh that already holds
    // others: after 8 vertices the triangles are 8, 9, 10 and 10, 11, 8.
    const int first = GetVertexCount();
    AddVertex(place.Min(), color, uv.Min());
    AddVertex({place.x, place.Top()}, color, {uv.x, uv.Top()});
    AddVertex(place.Max(), color, uv.Max());
    AddVertex({place.Right(), place.y}, color, {uv.Right(), uv.y});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first + 2, first + 3, first);
}

RectTransform* Graphic::FindRect() const {
    // Looked up until one is found, then kept. It stays null while there is no transform or the
    // transform is not a rectangle.
    if (!m_Rect && GetTransform()) m_Rect = GetTransform()->AsRect();
    return m_Rect;
}

RectTransform& Graphic::GetRectTransform() const {
    RectTransform* rect = FindRect();
    if (!rect) throw Error(ToString() + " needs a RectTransform");
    return *rect;
}

Ref<Canvas> Graphic::GetCanvas() const {
    return Canvas::Above(GetObject().Get());
}

void Graphic::SetColor(Color color) {
    if (color == m_Color) return;
    m_Color = color;
    MarkVerticesDirty();
}

void Graphic::SetTint(Color32 tint) {
    if (tint == m_Tint) return;
    m_Tint = tint;
    // The tint is not part of the built vertices, so no build is marked, as it is for the colour.
    LookChanged();
}

void Graphic::SetMaterial(Ptr<Material> material) {
    m_Material = std::move(material);
    LookChanged();
}

// ---- Marks ----

void Graphic::LookChanged() {
    if (m_Rect) m_Rect->LookChanged();  // without one it was never drawn
}

void Graphic::MarkVerticesDirty() {
    m_VerticesAreDirty = true;
    LookChanged();
}

void Graphic::MarkLayoutDirty() {
    if (FindRect()) Layout::MarkForRebuild(*FindRect());
}

void Graphic::MarkAllDirty() {
    MarkLayoutDirty();
    MarkVerticesDirty();
}

void Graphic::OnEnabled() {
    // Makes the next Place count as a first drawing: the graphic rests at once and is fitted,
    // however far it moved while it was disabled.
    m_WasDrawn = false;
    Canvas::MarkAbove(GetObject().Get());
    MarkLayoutDirty();
}

void Graphic::OnDisabled() {
    Canvas::MarkAbove(GetObject().Get());
    MarkLayoutDirty();
}

// ---- Drawing ----

void Graphic::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    mesh.AddRect(GetRectTransform().GetRect(), {}, m_Color);
}

void Graphic::UpdateMesh() {
    // Compared before the dirty flag is read, so that a new size is built in this same call. The
    // mark goes through the virtual method, so overriding classes learn of the size, too.
    if (const RectTransform* rect = FindRect(); rect && rect->GetRect() != m_MeshRect) {
        m_MeshRect = rect->GetRect();
        MarkVerticesDirty();
    }
    if (!m_VerticesAreDirty) return;
    m_VerticesAreDirty = false;  // also when it fails: not again in every frame
    BuildMesh(m_Mesh);
    m_MeshBounds = {};
    for (const Vertex& vertex : m_Mesh.Vertices())
        m_MeshBounds.Add(vertex.position);
}

/// The change that puts the edges of a span, or its origin, onto whole pixels along one axis.
static void FitAxis(float& scale, float& offset, float origin, float pixelsPerUnit, float start, float length,
                    bool keepsSize) {
    // Rounds to the nearest pixel, counted from the origin. With 2 pixels per unit and origin 0,
    // 1.3 becomes 2.6 pixels, then 3, which is 1.5 units.
    const auto fitted = [&](float world) {
        return std::floor((world - origin) * pixelsPerUnit + 0.5f) / pixelsPerUnit + origin;
    };
    // Moving the offset alone leaves the scale as it is. A length of 0 has to take this way as
    // well, since the scale is divided by it below.
    if (keepsSize || length == 0) {
        offset = fitted(offset);
        return;
    }
    const float first = fitted(offset + start * scale);
    float last = fitted(offset + (start + length) * scale);
    if (first == last) {  // a thin line stays visible, a trace of one does not become a line
        // With 1 pixel per unit, a span from 0.1 to 0.4 has both ends at 0 and is widened to one
        // pixel; one of length 0.2 keeps its scale and offset. The sign of the scale is kept, so a
        // mirrored graphic stays mirrored.
        if (std::abs(length * scale) * pixelsPerUnit < 0.25f) return;
        last += std::copysign(1 / pixelsPerUnit, scale);
    }
    // Solved so that both ends land on their pixels. A length of 10.4 from offset 0.3 has its ends
    // at 0 and 11, which gives scale 11 / 10.4 and offset 0.
    scale = (last - first) / length;
    offset = first - start * scale;
}

void Graphic::Place(const CanvasContent::PixelGrid& pixels) {
    // Uses the kept pointer without a lookup, so FindRect must have succeeded before, as it does
    // in UpdateMesh.
    const RectTransform& transform = *m_Rect;
    const Matrix4& toWorld = transform.GetLocalToWorld();
    const bool hasZoomed =
        std::abs(pixels.pixelsPerUnit - m_PixelsPerWorldUnit) > pixels.pixelsPerUnit * 1e-4f;
    const bool hasMoved = m_WasDrawn && (hasZoomed || transform.GetPlacementVersion() != m_PlacementVersion);
    // After a move this does not return yet: the first drawing that finds the graphic still goes
    // on once more, to fit it to the pixels.
    if (m_WasDrawn && !hasMoved && m_IsAtRest) return;
    m_PlacementVersion = transform.GetPlacementVersion();
    m_PixelsPerWorldUnit = pixels.pixelsPerUnit;
    m_ToWorld = toWorld;
    auto& m = m_ToWorld.m;
    const float size = Vector3(m[1][0], m[1][1], m[1][2]).Length() * pixels.pixelsPerUnit;
    // Compares with the size of the last drawing, so m_PixelsPerUnit may be replaced only
    // afterwards.
    m_IsAtRest = !m_WasDrawn || !hasMoved || (!pixels.isUpright && Near(size, m_PixelsPerUnit));
    m_PixelsPerUnit = size;
    m_WasDrawn = true;

    const bool isUpright = pixels.isUpright && m[0][1] == 0 && m[0][2] == 0 && m[1][0] == 0 && m[1][2] == 0;
    // While it moves it keeps its exact place, as rounding would make it jump from pixel to pixel.
    // When it is turned or tilted, its edges do not run along the pixels.
    if (!m_IsAtRest || !isUpright) return;
    const Rect rect = transform.GetRect();
    // Only the copy in m_ToWorld is changed, and it is taken afresh from the transform, so
    // rounding does not add up.
    FitAxis(m[0][0], m[3][0], pixels.origin.x, pixels.pixelsPerUnit, rect.x, rect.width, m_KeepsSize);
    FitAxis(m[1][1], m[3][1], pixels.origin.y, pixels.pixelsPerUnit, rect.y, rect.height, m_KeepsSize);
}

bool Graphic::Contains(Vector2 screenPoint, const Camera* camera) const {
    return IsInSight(SightThrough(screenPoint, camera));
}

bool Graphic::IsInSight(const Ray& sight) const {
    const RectTransform* rect = FindRect();
    const std::optional<Vector2> point = rect ? rect->PointInSight(sight) : std::nullopt;
    // The order matters: IsHitAt is asked only for points that are inside the rectangle.
    return point && rect->GetRect().Contains(*point) && IsHitAt(*point);
}

void Graphic::BecomeNothing() {
    m_Color = {};
    m_IsHittable = false;
}

HALCYON_DESCRIBE(Graphic) {
    type.Stored("color", &Graphic::m_Color)
        .Stored("material", &Graphic::m_Material)
        .Stored("hittable", &Graphic::m_IsHittable)
        .Property("color", &Graphic::GetColor, &Graphic::SetColor)
        .Property("material", &Graphic::GetMaterial, &Graphic::SetMaterial)
        .Property("hittable", &Graphic::IsHittable, &Graphic::SetHittable)
        .Property("canvas", &Graphic::GetCanvas)
        .Property("preferredWidth", &Graphic::GetPreferredWidth)
        .Property("preferredHeight", &Graphic::GetPreferredHeight)
        .Method("MarkLayoutDirty", &Graphic::MarkLayoutDirty)
        .Method("MarkVerticesDirty", &Graphic::MarkVerticesDirty)
        .Method("MarkAllDirty", &Graphic::MarkAllDirty);
}

}  // namespace halcyon
