#include "engine/layout/Layout.h"

#include <algorithm>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/ui/Graphic.h"

namespace halcyon {
namespace {

constexpr int kMostRounds = 4;  // what still asks for another one gets it in the next frame

std::vector<Ref<RectTransform>>& Marked() {
    static auto& marked = *new std::vector<Ref<RectTransform>>;
    return marked;
}
const Transform* g_Rebuilding = nullptr;

[[maybe_unused]] const bool g_IsInFrameLoop =
    (FrameLoop::Add(FramePhase::Layout, &Layout::RebuildMarked), true);

template <class T>
T* FindRunning(const Transform& transform) {
    for (Component* component : transform.Owner()->Components())
        if (component->IsActiveAndEnabled())
            if (T* found = ComponentAs<T>(component)) return found;
    return nullptr;
}

/// Runs `step` on each active component that is a T. The list may change meanwhile.
template <class T, class Step>
void ForEach(SceneObject& object, const Step& step) {
    for (std::size_t i = 0; i < object.Components().size(); ++i) {
        Component* component = object.Components()[i];
        T* found = component->IsActiveAndEnabled() ? ComponentAs<T>(component) : nullptr;
        if (!found) continue;
        try {
            step(*found);
        } catch (...) {
            Log::CurrentException(component->ToString());
        }
    }
}

void MeasureTree(Transform& transform, RectTransform::Axis axis) {
    if (!transform.AsRect() || !transform.Owner()->IsActiveInHierarchy()) return;
    for (std::size_t i = 0; i < transform.Children().size(); ++i)
        MeasureTree(*transform.Children()[i], axis);
    ForEach<ILayoutElement>(*transform.Owner(), [&](ILayoutElement& element) { element.Measure(axis); });
}

void ArrangeTree(Transform& transform, RectTransform::Axis axis) {
    if (!transform.AsRect() || !transform.Owner()->IsActiveInHierarchy()) return;
    // What sizes its own rectangle comes before what sets out the children in it.
    for (bool isGroup : {false, true}) {
        if (!transform.Owner()) return;  // a controller has destroyed it
        ForEach<ILayoutController>(*transform.Owner(), [&](ILayoutController& controller) {
            if (isGroup != (dynamic_cast<LayoutGroup*>(&controller) != nullptr)) return;
            axis == RectTransform::Horizontal ? controller.SetLayoutHorizontal()
                                              : controller.SetLayoutVertical();
        });
    }
    for (std::size_t i = 0; i < transform.Children().size(); ++i)
        ArrangeTree(*transform.Children()[i], axis);
}

int DepthOf(const Transform* transform) {
    int depth = 0;
    while (transform && (transform = transform->Parent()))
        ++depth;
    return depth;
}

}  // namespace

void Layout::MarkForRebuild(RectTransform& rect) {
    Transform* root = &rect;
    while (root->Parent() && root->Parent()->Owner() && FindRunning<LayoutGroup>(*root->Parent()))
        root = root->Parent();
    if (!root->Owner() || (root == &rect && !FindRunning<ILayoutController>(rect))) return;
    Ref<RectTransform> marked = root->AsRect();
    if (std::ranges::find(Marked(), marked) == Marked().end()) Marked().push_back(marked);
}

void Layout::MarkResized(RectTransform& rect) {
    if (!g_Rebuilding || !rect.IsChildOf(const_cast<Transform*>(g_Rebuilding))) MarkForRebuild(rect);
}

void Layout::RebuildNow(Ref<RectTransform> rect) {
    if (!rect) return;
    const Transform* outer = std::exchange(g_Rebuilding, rect.Get());
    for (auto axis : {RectTransform::Horizontal, RectTransform::Vertical}) {
        if (rect) MeasureTree(*rect, axis);
        if (rect) ArrangeTree(*rect, axis);
    }
    g_Rebuilding = outer;
}

void Layout::RebuildMarked() {
    static auto& round = *new std::vector<Ref<RectTransform>>;
    for (int i = 0; i < kMostRounds && !Marked().empty(); ++i) {
        round.swap(Marked());
        // Outer ones first: the inner ones get their room from them.
        std::ranges::stable_sort(round, {},
                                 [](const Ref<RectTransform>& rect) { return DepthOf(rect.Get()); });
        for (const Ref<RectTransform>& rect : round)
            RebuildNow(rect);
        round.clear();
    }
}

LayoutSizes Layout::GetSizes(const RectTransform& rect, RectTransform::Axis axis) {
    LayoutSizes sizes, decided;
    for (Component* component : rect.Owner()->Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        LayoutSizes own;
        if (auto* element = ComponentAs<LayoutElement>(component)) {
            decided = element->GetLayoutSizes(axis);
        } else if (auto* graphic = ComponentAs<Graphic>(component)) {
            own.preferred = axis == RectTransform::Horizontal ? graphic->GetPreferredWidth()
                                                              : graphic->GetPreferredHeight();
        } else if (auto* other = ComponentAs<ILayoutElement>(component)) {
            own = other->GetLayoutSizes(axis);
        }
        sizes.minimum = std::max(sizes.minimum, own.minimum);
        sizes.preferred = std::max(sizes.preferred, own.preferred);
        sizes.flexible = std::max(sizes.flexible, own.flexible);
    }
    auto choose = [](float decided, float wish) { return std::max(decided >= 0 ? decided : wish, 0.0f); };
    sizes.minimum = choose(decided.minimum, sizes.minimum);
    sizes.preferred = std::max(choose(decided.preferred, sizes.preferred), sizes.minimum);
    sizes.flexible = choose(decided.flexible, sizes.flexible);
    return sizes;
}

}  // namespace halcyon
