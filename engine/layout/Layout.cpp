#include "engine/layout/Layout.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/Snapshot.h"
#include "engine/ui/Graphic.h"

namespace halcyon {
namespace {

constexpr int kMostRounds = 4;  // what still asks for another one gets it in the next frame

std::vector<Ref<RectTransform>>& Marked() {
    static auto& marked = *new std::vector<Ref<RectTransform>>;
    return marked;
}
const Transform* g_Rebuilding = nullptr;

template <class T>
T* FindRunning(const Transform& transform) {
    for (Component* component : transform.Owner()->Components())
        if (component->IsActiveAndEnabled())
            if (T* found = ComponentAs<T>(component)) return found;
    return nullptr;
}

/// Runs `step` on each running component that is a T.
template <class T, class Step>
void ForEach(Transform& transform, const Step& step) {
    if (transform.IsGone()) return;
    Snapshot<Component>(transform.Owner()->Components()).ForEach([&](Component& component) {
        T* found = component.IsActiveAndEnabled() ? ComponentAs<T>(&component) : nullptr;
        if (!found) return;
        try {
            step(*found);
        } catch (...) {
            Log::CurrentException(component.ToString());
        }
    });
}

void MeasureTree(Transform& transform, RectTransform::Axis axis) {
    if (!transform.AsRect() || !transform.Owner()->IsActiveInHierarchy()) return;
    Snapshot<Transform>(transform.Children()).ForEach([&](Transform& child) { MeasureTree(child, axis); });
    ForEach<ILayoutElement>(transform, [&](ILayoutElement& element) { element.Measure(axis); });
}

void ArrangeTree(Transform& transform, RectTransform::Axis axis) {
    if (!transform.AsRect() || !transform.Owner()->IsActiveInHierarchy()) return;
    // What sizes its own rectangle comes before what sets out the children in it.
    for (bool isGroup : {false, true}) {
        ForEach<ILayoutController>(transform, [&](ILayoutController& controller) {
            if (isGroup != (dynamic_cast<LayoutGroup*>(&controller) != nullptr)) return;
            axis == RectTransform::Horizontal ? controller.SetLayoutHorizontal()
                                              : controller.SetLayoutVertical();
        });
    }
    Snapshot<Transform>(transform.Children()).ForEach([&](Transform& child) { ArrangeTree(child, axis); });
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
