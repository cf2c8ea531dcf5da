/*
 * Places canvases in front of their cameras, keeps a register of shown roots, and passes drawing
 * and hits on to a canvas's content. Enabling, disabling or a new parent leads to UpdateRole,
 * which updates the register. NewFrame walks it to scale the overlays, GetShown to sort the
 * canvases. Inner canvases climb to their root for kind, camera and scale. Changes below a canvas
 * merely mark its content, which is collected again when next needed.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/GlyphPages.h"

namespace halcyon {
namespace {

std::vector<Canvas*>& ShownRoots() {
    static std::vector<Canvas*> roots;
    return roots;
}

// The height of the view at that distance, divided among the target's pixels. The field of view is
// in degrees, so pi / 360 gives half the angle in radians. Orthographic size 5 at scale 1 on 1000
// pixels gives 2 * 5 / 1000 = 0.01.
float WorldUnitsPerPixel(const Camera& camera, float distance) {
    const float halfHeight =
        camera.IsOrthographic()
            ? camera.GetOrthographicSize() * camera.GetTransform()->GetWorldScale().y
            : distance * std::tan(camera.GetFieldOfView() * std::numbers::pi_v<float> / 360);
    return 2 * halfHeight / camera.GetTargetSize().y;
}

}  // namespace

// ---- Among others ----

Canvas* Canvas::Above(const SceneObject* object) {
    // Takes a canvas whether it is enabled or not, so a disabled one still stands between the
    // parts below it and an outer canvas.
    for (; object; object = object->ParentObject())
        for (Component* component : object->Components())
            if (Canvas* canvas = ComponentAs<Canvas>(component)) return canvas;
    return nullptr;
}

void Canvas::MarkAbove(const SceneObject* object) {
    Canvas* canvas = Above(object);
    if (!canvas) return;
    canvas->m_Content.MarkDirty();
    canvas->m_Content.MarkPieceAround(*object->GetTransform());
}

void Canvas::MarkPieceAround(const Transform& part, bool isStale) {
    // Begins at the parent, so that a canvas reports its own transform to the canvas around it,
    // not to itself.
    const Transform* parent = part.Parent();
    if (Canvas* canvas = parent ? Above(parent->Owner()) : nullptr)
        canvas->m_Content.MarkPieceAround(part, isStale);
}

void Canvas::NotifyBelow(Transform& transform) {
    ComponentHooks::NotifyBelow(transform.Owner(), ComponentHooks::CanvasChanged);
}

const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    while (const Canvas* outer = root->GetObject() ? Above(root->GetObject()->ParentObject()) : nullptr)
        root = outer;
    return *root;
}

const Canvas& Canvas::SortingCanvas() const {
    const Canvas* canvas = this;
    // Climbs until one overrides the sorting or none is left. A plain canvas inside an overriding
    // one of order 5 answers 5, whatever the root has.
    while (!canvas->m_OverridesSorting) {
        const Canvas* outer = canvas->GetObject() ? Above(canvas->GetObject()->ParentObject()) : nullptr;
        if (!outer) break;
        canvas = outer;
    }
    return *canvas;
}

void Canvas::OnEnabled() {
    m_Content.MarkDirty();
    UpdateRole();
    MarkAbove(GetObject()->ParentObject());
    MarkPieceAround(*GetTransform());  // the canvas above may have kept it as one
    NotifyBelow(*GetTransform());
}

void Canvas::OnDisabled() {
    UpdateRole();
    MarkAbove(GetObject()->ParentObject());
}

void Canvas::OnDestroyed() {
    MarkAbove(GetObject().Get());
    if (GetTransform()) NotifyBelow(*GetTransform());
}

/// Only a root is drawn by itself.
void Canvas::UpdateRole() {
    const bool isShownRoot = IsActiveAndEnabled() && IsRootCanvas();
    SetShown(isShownRoot);
    const auto place = std::ranges::find(ShownRoots(), this);
    // The register already agrees: shown and listed, or neither. So repeated calls do not list a
    // root twice.
    if (isShownRoot == (place != ShownRoots().end())) return;
    if (isShownRoot) {
        ShownRoots().push_back(this);
        Scale();
    } else {
        ShownRoots().erase(place);
    }
}

// Packs the order into one number: overlays set bit 62 and so come after canvases in the world,
// the layer starts at bit 52, the order at bit 20, and the index breaks ties. Adding 2^31 keeps
// negative orders below others: -1 becomes 2147483647, 0 becomes 2147483648.
const std::vector<Canvas*>& Canvas::GetShown() {
    struct Shown {
        std::uint64_t key;
        Canvas* canvas;
    };
    // Static because a local struct such as Collector cannot use automatic variables of its
    // function, and because the result is returned by reference.
    static std::vector<Shown> sorted;
    static std::vector<Canvas*> shown;
    struct Collector {
        std::uint64_t isOverlay;
        void Add(Canvas& canvas, bool isRoot) const {
            if (isRoot || canvas.m_OverridesSorting)
                sorted.push_back({isOverlay << 62 | std::uint64_t(canvas.m_SortingLayer) << 52 |
                                      std::uint64_t(std::int64_t(canvas.m_SortingOrder) + (1ll << 31)) << 20 |
                                      sorted.size(),
                                  &canvas});
            // Plain inner canvases are walked too, since one further in may override the sorting.
            for (const Ref<Canvas>& inner : canvas.m_Content.GetInnerCanvases())
                if (inner) Add(*inner, false);
        }
    };
    sorted.clear();
    shown.clear();
    for (Canvas* root : ShownRoots())
        Collector{root->m_Kind == CanvasKind::Overlay}.Add(*root, true);
    std::ranges::sort(sorted, {}, &Shown::key);
    for (const Shown& entry : sorted)
        shown.push_back(entry.canvas);
    return shown;
}

void Canvas::FindHits(Vector2 screenPoint, std::vector<Graphic*>& hits) {
    m_Content.FindHits(SightThrough(screenPoint, GetCamera().Get()), hits);
}

// ---- In the view ----

void Canvas::NewFrame() {
    GlyphPages::NewFrame();
    const std::vector<Canvas*>& roots = ShownRoots();
    // Goes by index because Scale runs a component's code; if that shows another root, the vector
    // may grow and iterators would break.
    for (std::size_t i = 0; i < roots.size(); ++i)
        roots[i]->Scale();
}

void Canvas::Scale() {
    if (m_Kind != CanvasKind::Overlay) return;
    const Ref<CanvasScaler> scaler = GetComponent<CanvasScaler>();
    try {
        if (scaler && scaler->IsActiveAndEnabled()) scaler->UpdateScale();
    } catch (...) {
        Log::CurrentException(scaler->ToString());
    }
    FillView();
}

void Canvas::SetScaleFactor(float factor) {
    // The form !(factor > 0) turns away NaN as well as zero and negatives, as FillView divides by
    // the factor.
    if (factor == m_ScaleFactor || !(factor > 0)) return;
    m_ScaleFactor = factor;
    FillView();
}

void Canvas::SetKind(CanvasKind kind) {
    m_Kind = kind;
    m_Content.MarkDirty();
    FillView();
}

void Canvas::SetCamera(Ref<Camera> camera) {
    m_Camera = camera;
    FillView();
}

void Canvas::FillView() {
    RectTransform* rect = GetTransform() ? GetTransform()->AsRect() : nullptr;
    if (m_Kind != CanvasKind::Overlay || !rect || !m_Camera || !IsRootCanvas()) return;
    const Vector2 pixels = m_Camera->GetTargetSize();
    if (!(pixels.x > 0 && pixels.y > 0)) return;

    // 1920 by 1080 pixels with a factor of 2 make a canvas of 960 by 540 units.
    const Vector2 size = pixels / m_ScaleFactor;
    rect->SetSizeWithCurrentAnchors(RectTransform::Horizontal, size.x);
    rect->SetSizeWithCurrentAnchors(RectTransform::Vertical, size.y);

    Transform& view = *m_Camera->GetTransform();
    if (view.IsChildOf(rect)) {  // it would follow wherever the canvas goes, so it goes itself
        // Half the height in units of the canvas, whose scale the camera inherits as its child:
        // 270 for a height of 540.
        m_Camera->SetOrthographicSize(size.y / 2);
        view.SetRotation(rect->GetRotation());
        view.SetPosition(rect->TransformPoint({rect->GetRect().Center(), -m_PlaneDistance}));
        return;
    }
    // World units per UI unit. With 0.01 per pixel and a factor of 2 it is 0.02, so 500 units
    // cover 10, the full height at orthographic size 5.
    const float unit = WorldUnitsPerPixel(*m_Camera, m_PlaneDistance) * m_ScaleFactor;
    // The parents' scale multiplies the local one, so it is divided out. If a component is zero,
    // the scale stays as it was.
    const Vector3 above = rect->GetParent() ? rect->GetParent()->GetWorldScale() : Vector3(1, 1, 1);
    if (above.x != 0 && above.y != 0 && above.z != 0)
        rect->SetLocalScale({unit / above.x, unit / above.y, unit / above.z});
    rect->SetRotation(view.GetRotation());
    // The position set below is the pivot's, not the centre's. A centred pivot needs no offset;
    // pivot (0, 0) on 1000 by 500 units of 0.02 gives (-10, -5), which puts the centre on the
    // view's axis.
    const Vector2 pivot = (rect->GetPivot() - Vector2{0.5f, 0.5f}) * size * unit;
    rect->SetPosition(view.GetPosition() + view.GetRotation() * Vector3(pivot, m_PlaneDistance));
}

Ref<Camera> Canvas::GetCamera() const {
    const Canvas& root = Root();
    if (root.m_Camera || root.m_Kind == CanvasKind::Overlay || !root.GetObject()) return root.m_Camera;
    const int layer = 1 << int(root.GetObject()->GetLayer());
    const auto shows = [&](const Camera& camera) {
        return !camera.GetTarget() && camera.GetCullingMask() & layer;
    };
    // The camera found earlier is kept while it runs and shows the layer, so the answer does not
    // jump between several that fit.
    if (root.m_FoundCamera && root.m_FoundCamera->IsActiveAndEnabled() && shows(*root.m_FoundCamera))
        return root.m_FoundCamera;
    root.m_FoundCamera = nullptr;
    for (Camera* camera : Camera::GetAll())
        if (!root.m_FoundCamera && shows(*camera)) root.m_FoundCamera = camera;
    return root.m_FoundCamera;
}

Vector2 Canvas::GetSize() const {
    const Canvas& root = Root();
    const RectTransform* rect = root.GetTransform() ? root.GetTransform()->AsRect() : nullptr;
    return rect ? rect->GetSize() : Vector2();
}

Rect Canvas::GetPixelRect() const {
    const Ref<Camera> camera = GetCamera();
    if (!camera) return {};
    if (GetKind() == CanvasKind::Overlay) return {0, 0, camera->GetTargetSize().x, camera->GetTargetSize().y};
    const Transform& transform = *Root().GetTransform();
    if (!transform.AsRect()) return {};
    Bounds bounds;
    for (Vector3 corner : transform.AsRect()->GetWorldCorners())
        bounds.Add(camera->WorldToScreenPoint(corner));
    return {bounds.min.x, bounds.min.y, bounds.max.x - bounds.min.x, bounds.max.y - bounds.min.y};
}

// ---- Drawing ----

CanvasContent::PixelGrid Canvas::GetPixelGrid() const {
    const Ref<Camera> camera = GetCamera();
    if (!camera) return {};
    const Transform& transform = *GetTransform();
    const Transform& view = *camera->GetTransform();
    // Depth along the view direction, not the straight distance, decides how large a pixel is.
    const float distance = Dot(transform.GetPosition() - view.GetPosition(), view.GetForward());
    const float unit = WorldUnitsPerPixel(*camera, distance);
    if (!(unit > 0)) return {};
    CanvasContent::PixelGrid grid{.pixelsPerUnit = 1 / unit};
    if (m_Kind == CanvasKind::Overlay && transform.AsRect() && transform.GetRotation() == Quaternion()) {
        grid.isUpright = true;
        grid.origin = transform.AsRect()->GetWorldCorners()[0].XY();
    }
    return grid;
}

void Canvas::Draw(DrawList& list) {
    if (m_Kind == CanvasKind::Overlay && !m_Camera) return;
    const Transform& transform = *GetTransform();
    // Inner canvases draw with this same frame, so their positions and layer are those of the
    // canvas that starts the drawing.
    const CanvasContent::Frame frame{.list = list,
                                     .space = transform,
                                     .toSpace = transform.GetWorldToLocal(),
                                     .pixels = GetPixelGrid(),
                                     .layer = std::uint8_t(GetObject()->GetLayer()),
                                     .place = transform.GetPosition()};
    m_Content.Draw(frame, Sorted({}));
}

CanvasContent::State Canvas::Sorted(CanvasContent::State state) const {
    state.sortingLayer = std::int16_t(m_SortingLayer);
    // Clamped before the cast: 40000 becomes 32767, where the cast alone would wrap it to -25536.
    state.sortingOrder = std::int16_t(std::clamp(m_SortingOrder, -32768, 32767));
    return state;
}

HALCYON_DESCRIBE(Canvas) {
    // The stored camera is the one that was set; the property goes through GetCamera and may
    // answer with one found for the layer.
    type.Stored("kind", &Canvas::m_Kind)
        .Stored("camera", &Canvas::m_Camera)
        .Stored("planeDistance", &Canvas::m_PlaneDistance)
        .Stored("display", &Canvas::m_Display)
        .Stored("overridesSorting", &Canvas::m_OverridesSorting)
        .Stored("sortingLayer", &Canvas::m_SortingLayer)
        .Stored("sortingOrder", &Canvas::m_SortingOrder)
        .Property("camera", &Canvas::GetCamera, &Canvas::SetCamera)
        .Property("scaleFactor", &Canvas::GetScaleFactor, &Canvas::SetScaleFactor)
        .Property("pixelRect", &Canvas::GetPixelRect)
        .Property("size", &Canvas::GetSize)
        .Property("rootCanvas", &Canvas::GetRootCanvas)
        .Property("overridesSorting", &Canvas::OverridesSorting, &Canvas::SetOverridesSorting)
        .Property("sortingLayer", &Canvas::GetSortingLayer, &Canvas::SetSortingLayer)
        .Property("sortingOrder", &Canvas::GetSortingOrder, &Canvas::SetSortingOrder);
}

}  // namespace halcyon
