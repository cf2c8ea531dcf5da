/*
 * Collects lines in world space and turns them into thin quads in screen space on an overlay. Line
 * and WireBox only add to a shared list; Flush projects it through one camera and empties it, so
 * lines must be drawn anew for each flush.
 */
#include "engine/gui/DebugDraw.h"

#include <algorithm>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"

namespace halcyon {
namespace {

struct Stroke {
    Vector3 from, to;
    Color32 color;
};
std::vector<Stroke> g_Strokes;
std::vector<Vertex> g_Vertices;

const Camera* FindCamera() {
    for (const Camera* camera : Camera::GetAll())
        if (!camera->GetTarget() && camera->GetCullingMask() & 1) return camera;
    return nullptr;
}

void AddQuad(const Camera& camera, const Stroke& stroke) {
    constexpr float kHalfWidth = 0.75f;  // pixels
    const Vector3 from = camera.WorldToScreenPoint(stroke.from), to = camera.WorldToScreenPoint(stroke.to);
    // An end at negative depth drops the whole stroke, without clipping. One shorter than 0.75
    // pixels has no usable direction.
    if (from.z < 0 || to.z < 0 || (to - from).XY().Length() < kHalfWidth) return;
    const Vector2 along = (to - from).XY().Normalized() * kHalfWidth, left{-along.y, along.x};
    for (const Vector2 corner : {from.XY() - left, from.XY() + left, to.XY() + left, to.XY() - left})
        g_Vertices.push_back({corner, {}, stroke.color});
}

}  // namespace

void DebugDraw::Line(Vector3 from, Vector3 to, Color color) {
#ifndef NDEBUG
    // A stroke makes one quad, so this limit lets a single DrawItem hold them all; further lines
    // are dropped.
    if (g_Strokes.size() < DrawItem::kMostQuads) g_Strokes.push_back({from, to, color});
#endif
}

void DebugDraw::WireBox(Vector3 center, Vector3 size, Color color) {
    // The bits of a corner's number tell its side on each axis; an edge joins two that differ in one bit.
    const auto corner = [&](int bits) {
        return center +
               size * Vector3(bits & 1 ? 0.5f : -0.5f, bits & 2 ? 0.5f : -0.5f, bits & 4 ? 0.5f : -0.5f);
    };
    // Of 24 pairs of corner and axis, those going from a clear bit to a set one are the 12 edges.
    for (int bits = 0; bits < 8; ++bits)
        for (const int axis : {1, 2, 4})
            if (!(bits & axis)) Line(corner(bits), corner(bits | axis), color);
}

void DebugDraw::Flush(DrawList* overlay) {
    g_Vertices.clear();
    if (const Camera* camera = overlay ? FindCamera() : nullptr)
        for (const Stroke& stroke : g_Strokes)
            AddQuad(*camera, stroke);
    // Emptied without an overlay or camera too, or old strokes would fill the list.
    g_Strokes.clear();
    if (!g_Vertices.empty())
        overlay->Add({.vertices = g_Vertices, .triangles = DrawItem::QuadTriangles(g_Vertices.size() / 4)});
}

}  // namespace halcyon
