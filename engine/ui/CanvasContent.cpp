/*
 * Flattens the hierarchy below one canvas into a list of elements in drawing order, then draws it
 * forwards and searches it backwards for hits. Groups and masks become scopes that elements refer
 * to by index, with -1 for none. The list lasts until it is marked dirty, and Refresh rebuilds it
 * on the next use. The states of the scopes are worked out anew in each Draw, by Enter, before
 * elements read them. Under a root of the World kind, CanvasPieces takes part in collecting and
 * drawing.
 */
#include "engine/ui/CanvasContent.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Prefetch.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasPieces.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectMask.h"

namespace halcyon {
namespace {

// Comparisons and operations of RenderState.
constexpr std::uint8_t kEqual = 3, kAlways = 8, kReplace = 2, kUp = 3, kDown = 4;

// Passes over disabled parts, so a second one of the same type can still be found.
template <class T>
T* RunningPart(const SceneObject& object) {
    for (Component* component : object.Components())
        if (T* part = ComponentAs<T>(component); part && part->IsActiveAndEnabled()) return part;
    return nullptr;
}

/// The upright box around a rectangle, in another space.
Rect BoxIn(const Matrix4& toSpace, const RectTransform& rect) {
    // A unit square turned by 45 degrees gives a box about 1.41 wide.
    Bounds box;
    for (Vector3 corner : rect.GetWorldCorners())
        box.Add(toSpace.Point(corner));
    return {box.min.x, box.min.y, box.max.x - box.min.x, box.max.y - box.min.y};
}

/// Marks the shape of a picture, whatever its colour: where it is more there than not.
Material* ShapeMaterial() {
    // A discarded pixel leaves the stencil untouched, which keeps the transparent parts of a
    // picture out of the mask.
    static constexpr std::string_view source = R"(
queue 3000
texture _MainTex white
float _ZTest 8
float _ZWrite 0
float _Cull 0
pass Forward
vertex
out vec2 uv;
void main() {
    uv = vertexUv;
    gl_Position = ClipPosition();
}
fragment
in vec2 uv;
out vec4 color;
void main() {
    if (texture(_MainTex, uv).a < 0.5) discard;
    color = vec4(1.0);
}
)";
    static const Ptr<Material> material = Make<Material>(Make<Shader>(source));
    return material.Get();
}

// The stencil counts the masks a pixel lies in: one mask asks for kStencilValue, two for
// kStencilValue + 1. Testing for equality lets through just the pixels inside all of them.
std::optional<DrawItem::Stencil> InsideMasks(int masks) {
    if (masks == 0) return std::nullopt;  // the material's own
    return DrawItem::Stencil{.value = std::uint8_t(Mask::kStencilValue + masks - 1), .test = kEqual};
}

// Rectangles that do not meet give a negative size, which Enter relies on: spans 0 to 10 and 20 to
// 30 give left 20 and width -10.
Rect Common(const Rect& a, const Rect& b) {
    const float left = std::max(a.x, b.x), bottom = std::max(a.y, b.y);
    return {left, bottom, std::min(a.Right(), b.Right()) - left, std::min(a.Top(), b.Top()) - bottom};
}

}  // namespace

CanvasContent::CanvasContent(Canvas& canvas) : m_Canvas(canvas) {}
CanvasContent::~CanvasContent() = default;

// ---- Collecting ----

void CanvasContent::Refresh() {
    if (!m_IsDirty) return;
    // Cleared before collecting, so that a mark set meanwhile is kept for the next Refresh.
    m_IsDirty = false;
    const bool hasPieces = m_Canvas.GetKind() == CanvasKind::World;
    if (hasPieces != bool(m_Pieces)) m_Pieces = hasPieces ? std::make_unique<CanvasPieces>(*this) : nullptr;
    if (m_Pieces) m_Pieces->BeginCollecting();
    m_Elements.clear();
    m_Scopes.clear();
    m_InnerCanvases.clear();
    // Calls Collect directly, because CollectChild would take the canvas on this object for an
    // inner one.
    Collect(*m_Canvas.GetObject(), -1);
    if (m_Pieces) m_Pieces->EndCollecting();
}

void CanvasContent::MarkPieceAround(const Transform& part, bool isStale) {
    if (m_Pieces) m_Pieces->MarkAround(part, isStale);
}

// Called for scopes, animated graphics and inner canvases. AddPlain builds without alpha, clips or
// masks and passes over canvases, so it could not stand in for what depends on those.
void CanvasContent::LeaveApart() {
    if (m_Pieces) m_Pieces->LeaveApart();
}

// Adds an object's own graphics before its children, so children draw on top. A mask with picture
// A and child B gives MaskBegin, A, B, MaskEnd.
void CanvasContent::Collect(SceneObject& object, int scope) {
    if (m_Pieces) m_Pieces->Note(*object.GetTransform());

    Graphic* shape = nullptr;
    Mask* mask = RunningPart<Mask>(object);
    CanvasGroup* group = RunningPart<CanvasGroup>(object);
    if (group) {
        m_Scopes.push_back({.outer = scope, .group = group});
        scope = int(m_Scopes.size()) - 1;
    }
    if (mask && object.GetTransform()->AsRect()) shape = RunningPart<Graphic>(object);
    // The index the clip scope will get if one is added below. Children go into it, while the
    // object's own graphics stay in the scope outside, so a mask does not cut its own picture. A
    // Mask without a rectangle or a running graphic adds no scope by itself.
    const int inner = shape || RunningPart<RectMask>(object) ? int(m_Scopes.size()) : scope;
    if (inner != scope || group) LeaveApart();
    if (inner != scope) {
        m_Scopes.push_back(
            {.outer = scope, .clip = object.GetTransform()->AsRect(), .isMask = shape != nullptr});
        if (shape) m_Elements.push_back({Role::MaskBegin, inner, shape, nullptr});
    }
    for (Component* component : object.Components()) {
        Graphic* graphic = ComponentAs<Graphic>(component);
        if (!graphic || !graphic->IsActiveAndEnabled()) continue;
        if (graphic->m_IsAnimated) LeaveApart();
        // The picture of a mask that does not show it is listed as Unseen: DrawElements skips it,
        // but FindHits still finds it.
        if (graphic->FindRect())
            m_Elements.push_back(
                {shape && !mask->ShowsGraphic() ? Role::Unseen : Role::Graphic, scope, graphic, nullptr});
        else
            Log::Error(graphic->ToString() + " needs a RectTransform to be shown");
    }

    const bool isInPieces = m_Pieces && &object == m_Canvas.GetObject().Get();
    for (Transform* child : object.GetTransform()->Children()) {
        if (!child->Owner()->IsActiveInHierarchy()) continue;
        if (isInPieces)
            m_Pieces->Collect(*child, inner);
        else
            CollectChild(*child->Owner(), inner);
    }
    if (shape) m_Elements.push_back({Role::MaskEnd, inner, shape, nullptr});
}

void CanvasContent::CollectChild(SceneObject& child, int scope) {
    Canvas* const canvas = child.GetComponent<Canvas>().Get();
    if (!canvas) return Collect(child, scope);
    LeaveApart();
    // Nothing below a disabled canvas is listed, neither here nor as an inner canvas.
    if (!canvas->IsActiveAndEnabled()) return;
    m_Elements.push_back({Role::Canvas, scope, nullptr, canvas});
    m_InnerCanvases.push_back(canvas);
}

const std::vector<Ref<Canvas>>& CanvasContent::GetInnerCanvases() {
    Refresh();
    return m_InnerCanvases;
}

// ---- Drawing ----

void CanvasContent::Draw(const Frame& frame, const State& around) {
    Refresh();
    // Needs the scopes from Refresh, and has to come before the drawing, which reads their states.
    Enter(frame, around);
    if (!m_Pieces || !m_Pieces->Draw(frame, around)) DrawElements(frame, around, 0, m_Elements.size());
}

void CanvasContent::DrawElements(const Frame& frame, const State& around, std::size_t first,
                                 std::size_t end) {
    // A graphic that changes the hierarchy while it builds changes the next drawing.
    for (std::size_t i = first; i < end; ++i) {
        // Works in two steps, because finding a rectangle means reading its graphic: the graphic
        // is fetched at twice the distance, so it should be at hand when its rectangle's turn
        // comes.
        if (i + 2 * kAhead < m_Elements.size()) {
            Prefetch(m_Elements[i + 2 * kAhead].graphic.Get(), sizeof(Graphic));
            if (const Graphic* soon = m_Elements[i + kAhead].graphic.Get())
                Prefetch(soon->m_Rect, sizeof(RectTransform));
        }
        const Element& element = m_Elements[i];
        const State& state = StateIn(element.scope, around);
        // Also skips what lies in an empty mask, whose alpha Enter sets to 0. MaskBegin and
        // MaskEnd carry the mask's own scope, so both are skipped together.
        if (state.alpha <= 0) continue;
        switch (element.role) {
            case Role::Graphic:
                if (element.graphic) DrawGraphic(frame, *element.graphic, state, InsideMasks(state.masks));
                break;
            case Role::Canvas:
                if (element.canvas) DrawInner(frame, *element.canvas, state);
                break;
            case Role::MaskBegin:
            case Role::MaskEnd:
                if (element.graphic) DrawMask(frame, element, around);
                break;
            case Role::Unseen:
                break;
        }
    }
}

void CanvasContent::DrawInner(const Frame& frame, Canvas& canvas, const State& state) {
    // Alpha, clip and masks carry over into the inner canvas either way; overriding replaces just
    // the sorting.
    canvas.m_Content.Draw(frame, canvas.m_OverridesSorting ? canvas.Sorted(state) : state);
}

const CanvasContent::State& CanvasContent::StateIn(int scope, const State& around) const {
    return scope < 0 ? around : m_Scopes[std::size_t(scope)].state;
}

DrawItem CanvasContent::CommonItem(const Frame& frame, const State& state) {
    // Alpha 0.5 becomes 128. Values above 1 would wrap in the cast to eight bits.
    return {.tint = {255, 255, 255, std::uint8_t(std::lround(state.alpha * 255))},
            .clip = state.clip,
            .layer = frame.layer,
            .sortingLayer = state.sortingLayer,
            .sortingOrder = state.sortingOrder,
            .place = frame.place};
}

/// What groups and masks come to in this frame.
void CanvasContent::Enter(const Frame& frame, const State& around) {
    // Outer scopes were added before inner ones, so the state copied here is already finished.
    // Groups multiply: 0.5 within 0.5 gives 0.25.
    for (Scope& scope : m_Scopes) {
        State& state = scope.state;
        state = StateIn(scope.outer, around);
        if (scope.group) state.alpha *= scope.group->GetAlpha();
        if (state.alpha <= 0 || !scope.clip) continue;
        const Rect box = BoxIn(frame.toSpace, *scope.clip);
        state.area = state.clip ? Common(state.area, box) : box;
        // Nothing can show through, and alpha 0 passes this on to the scopes further in.
        if (state.area.width <= 0 || state.area.height <= 0) {
            state.alpha = 0;
            continue;
        }
        state.clip = frame.list.AddClip(frame.space.TransformPoint(state.area.Min()),
                                        frame.space.TransformPoint(state.area.Max()));
        if (scope.isMask) ++state.masks;
    }
}

/// Brings it up to date. Without triangles there is nothing to draw.
DrawItem CanvasContent::Build(const Frame& frame, Graphic& graphic, const State& state,
                              const Stencil& stencil) {
    graphic.Place(frame.pixels);
    // A graphic that throws is logged and the others still draw; its item takes the mesh as it
    // stands.
    try {
        graphic.OnDrawing(graphic.m_PixelsPerUnit, graphic.m_IsAtRest);
        graphic.UpdateMesh();
    } catch (...) {
        Log::CurrentException(graphic.ToString());
    }
    DrawItem item = CommonItem(frame, state);
    item.vertices = graphic.m_Mesh.Vertices();
    item.triangles = graphic.m_Mesh.Indices();
    item.toWorld = graphic.m_ToWorld;
    item.material = stencil && stencil->isHidden ? ShapeMaterial() : graphic.m_Material.Get();
    item.texture = graphic.GetDrawnTexture();
    item.tint = graphic.m_Tint.Tinted(item.tint);
    item.stencil = stencil;
    return item;
}

void CanvasContent::DrawGraphic(const Frame& frame, Graphic& graphic, const State& state,
                                const Stencil& stencil) {
    // Built before the test of visibility, which needs the bounds of the mesh. So OnDrawing also
    // runs for graphics out of view.
    DrawItem item = Build(frame, graphic, state, stencil);
    // Most of an overlay is in view, most of the world is not.
    if (!item.triangles.empty() &&
        (frame.pixels.isUpright ||
         frame.list.Shows(graphic.m_MeshBounds.Transformed(graphic.m_ToWorld), frame.layer)))
        graphic.AddItems(frame.list, item);
}

/// The graphics among these, with nothing around them. Answers whether the next drawing finds them the same.
bool CanvasContent::AddPlain(const Frame& frame, std::size_t first, std::size_t end, DrawList& items) {
    bool isAtRest = true;
    for (std::size_t i = first; i < end; ++i) {
        Graphic* graphic = m_Elements[i].graphic.Get();
        if (!graphic) continue;
        DrawItem item = Build(frame, *graphic, {}, {});
        if (!item.triangles.empty()) graphic->AddItems(items, item);
        // One restless graphic makes the answer false, but the loop goes on, since the rest still
        // have to be added.
        isAtRest = isAtRest && graphic->m_IsAtRest;
    }
    return isAtRest;
}

/// The outermost mask replaces whatever stood in its box by its shape, and leaves that for later effects. A
/// mask within another one counts up where both are, and takes that back when its content is drawn.
void CanvasContent::DrawMask(const Frame& frame, const Element& element, const State& around) {
    const Scope& scope = m_Scopes[std::size_t(element.scope)];
    const State& outside = StateIn(scope.outer, around);
    const bool begins = element.role == Role::MaskBegin;
    DrawItem::Stencil stencil{
        .value = Mask::kStencilValue, .test = kAlways, .operation = kReplace, .isHidden = true};
    // With V for kStencilValue, a second mask begins by testing for V and counting up to V + 1,
    // which its content then tests for. Its end tests for V + 1 and counts back to V, so what
    // follows in the outer mask draws as before. An outermost mask has nothing to take back and
    // returns at its end.
    if (outside.masks > 0)
        stencil = {InsideMasks(begins ? outside.masks : scope.state.masks)->value, kEqual,
                   begins ? kUp : kDown, true};
    else if (begins)
        ClearStencil(frame, scope.state);
    else
        return;
    // Drawn in the state outside, as the mask's own scope would already ask for the stencil value
    // this is about to write.
    DrawGraphic(frame, *element.graphic, outside, stencil);
}

void CanvasContent::ClearStencil(const Frame& frame, const State& state) {
    static const std::array<Vertex, 4> corners{
        {{{0, 0}, {}, {}}, {{0, 1}, {}, {}}, {{1, 1}, {}, {}}, {{1, 0}, {}, {}}}};
    static constexpr std::array<std::uint32_t, 6> triangles{0, 1, 2, 2, 3, 0};
    // Stretches the unit square over the visible area: corner (0, 0) lands on its minimum, (1, 1)
    // on its maximum.
    const Matrix4 place = Matrix4::Compose(state.area.Min(), {}, {state.area.width, state.area.height, 1});
    frame.list.Add(
        {.vertices = corners,
         .triangles = triangles,
         .toWorld = frame.space.GetLocalToWorld() * place,
         .material = ShapeMaterial(),
         .stencil = DrawItem::Stencil{.value = 0, .test = kAlways, .operation = kReplace, .isHidden = true},
         .layer = frame.layer,
         .sortingLayer = state.sortingLayer,
         .sortingOrder = state.sortingOrder,
         .place = frame.place});
}

// ---- Hits ----

/// Whether the groups and masks around an object let a pointer reach it.
static bool IsInReach(const SceneObject& object, const Ray& sight) {
    // The object's own mask does not hide it, as in drawing. Others are tested by their rectangle,
    // not by the shape of their picture, and a sight that misses the rectangle's plane counts as
    // hidden.
    const auto hides = [&](const SceneObject& around) {
        const RectTransform* rect = around.GetTransform()->AsRect();
        if (&around == &object || !rect || !(RunningPart<Mask>(around) || RunningPart<RectMask>(around)))
            return false;
        const std::optional<Vector2> point = rect->PointInSight(sight);
        return !point || !rect->GetRect().Contains(*point);
    };
    // Climbs past the canvas as well, so groups and masks around an inner canvas count too.
    for (const SceneObject* around = &object; around; around = around->ParentObject()) {
        const CanvasGroup* group = RunningPart<CanvasGroup>(*around);
        if ((group && !group->BlocksHits()) || hides(*around)) return false;
    }
    return true;
}

void CanvasContent::FindHits(const Ray& sight, std::vector<Graphic*>& hits) {
    Refresh();
    // Runs backwards because what is drawn last lies on top. The check comes before the decrement
    // takes effect, so the unsigned index stops after 0.
    for (std::size_t i = m_Elements.size(); i-- > 0;) {
        const Element& element = m_Elements[i];
        // Canvases that override the sorting are left out here; GetShown lists them separately, in
        // their own order.
        if (element.role == Role::Canvas && element.canvas && !element.canvas->m_OverridesSorting)
            element.canvas->m_Content.FindHits(sight, hits);
        // Skipping the mask entries keeps a mask's picture, which is listed three times, from
        // being hit more than once.
        if (element.role != Role::Graphic && element.role != Role::Unseen) continue;
        Graphic* graphic = element.graphic.Get();
        if (graphic && graphic->IsHittable() && graphic->IsInSight(sight) &&
            IsInReach(*graphic->GetObject(), sight))
            hits.push_back(graphic);
    }
}

}  // namespace halcyon
