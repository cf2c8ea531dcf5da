/*
 * Keeps a queue of rectangles whose layout is out of date and runs the layout pass over them. A
 * mark climbs from the changed rectangle through the groups around it and waits at the top one;
 * RebuildMarked works the queue off, while RebuildNow serves one start at once. A pass finishes
 * the horizontal axis before the vertical, and on each it measures children before parents and
 * arranges parents before children. The queue and the flag m_AwaitsLayout belong together: an
 * entry whose flag has been cleared is skipped.
 */
#include "engine/layout/Layout.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/Snapshot.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

/// The rectangles from which the next pass starts.
struct LayoutQueue {
    // The vector is not destroyed at exit, so marks made while other statics are torn down still
    // find it.
    static std::vector<Ref<RectTransform>>& Waiting() {
        static auto& waiting = *new std::vector<Ref<RectTransform>>;
        return waiting;
    }
    // The flag keeps a rectangle that is already waiting from being queued again.
    static void Add(RectTransform& rect) {
        if (!std::exchange(rect.m_AwaitsLayout, true)) Waiting().push_back(&rect);
    }
    /// Answers whether its turn is still to come: a pass also serves what lies below its start.
    static bool Take(RectTransform& rect) { return std::exchange(rect.m_AwaitsLayout, false); }

    static inline bool isPassRunning = false;
};

namespace {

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
    // A hook or an earlier step of the same pass may have destroyed the object.
    if (transform.IsGone()) return;
    Snapshot<Component>(transform.Owner()->Components()).ForEach([&](Component& component) {
        T* found = component.IsActiveAndEnabled() ? ComponentAs<T>(&component) : nullptr;
        if (!found) return;
        // One component that throws is logged, and the rest of the pass goes on.
        try {
            step(*found);
        } catch (...) {
            Log::CurrentException(component.ToString());
        }
    });
}

void MeasureTree(Transform& transform, RectTransform::Axis axis, bool takesMarks) {
    if (!transform.AsRect() || !transform.Owner()->IsActiveInHierarchy()) return;
    // The mark is cleared before the measuring, so a change made later in the pass can queue the
    // rectangle anew.
    if (takesMarks) LayoutQueue::Take(*transform.AsRect());
    // Children come first, since a group sums up what they have just measured. The snapshot lets
    // hooks change the list meanwhile.
    Snapshot<Transform>(transform.Children()).ForEach([&](Transform& child) {
        MeasureTree(child, axis, takesMarks);
    });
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

}  // namespace

void Layout::MarkForRebuild(RectTransform& rect) {
    // What is switched off marks its place when it comes back.
    if (!rect.Owner() || !rect.Owner()->IsActiveInHierarchy()) return;
    RectTransform* start = &rect;
    // The climb ends at the first parent without a running group, even if there is another group
    // further up.
    while (start->Parent() && start->Parent()->AsRect() && FindRunning<LayoutGroup>(*start->Parent()))
        start = start->Parent()->AsRect();
    // With no group around it and no controller of its own, the rectangle has nothing to set out
    // and is not queued.
    if (start != &rect || FindRunning<ILayoutController>(rect)) LayoutQueue::Add(*start);
}

void Layout::MarkForRebuild(const Component& component) {
    if (RectTransform* rect = component.GetTransform()->AsRect()) MarkForRebuild(*rect);
}

void Layout::RebuildNow(Ref<RectTransform> rect) {
    // One that a hook asks for within another leaves the marks: the outer one goes on by older measures.
    const bool isInner = std::exchange(LayoutQueue::isPassRunning, true);
    for (auto axis : {RectTransform::Horizontal, RectTransform::Vertical}) {
        // The reference is tested before each step, because hooks may destroy the rectangle. The
        // vertical measuring comes after the horizontal arranging, so it sees the final widths.
        if (rect) MeasureTree(*rect, axis, axis == RectTransform::Horizontal && !isInner);
        if (rect) ArrangeTree(*rect, axis);
    }
    LayoutQueue::isPassRunning = isInner;
}

void Layout::RebuildMarked() {
    static auto& now = *new std::vector<Ref<RectTransform>>;
    // What hooks change meanwhile is set out right afterwards; what that changes again, in the next frame.
    for (int turn = 0; turn < 2; ++turn) {
        // New marks go into the other vector, so the loop below runs over a list that does not
        // grow under it.
        now.swap(LayoutQueue::Waiting());
        for (const Ref<RectTransform>& rect : now)
            if (rect && LayoutQueue::Take(*rect)) RebuildNow(rect);
        now.clear();
    }
}

LayoutSizes Layout::GetSizes(const RectTransform& rect, RectTransform::Axis axis) {
    LayoutSizes sizes, decided;
    for (Component* component : rect.Owner()->Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        LayoutSizes own;
        if (auto* element = ComponentAs<LayoutElement>(component)) {
            // Kept apart from the largest wishes, so that it can replace them even with a smaller
            // value.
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
    // A decided 0 counts as a decision, while -1 falls back to the wish. Where neither says
    // anything the result is 0, not negative.
    sizes.minimum = choose(decided.minimum, sizes.minimum);
    // The preferred size does not go below the minimum: a wish of 30 with a decided minimum of 50
    // becomes 50.
    sizes.preferred = std::max(choose(decided.preferred, sizes.preferred), sizes.minimum);
    sizes.flexible = choose(decided.flexible, sizes.flexible);
    return sizes;
}

}  // namespace halcyon
