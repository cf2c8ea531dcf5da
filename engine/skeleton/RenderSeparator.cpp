/*
 * Splits the slots of a skeleton among several part objects, so that each can be sorted by itself.
 * GetParts makes the parts that are missing and runs on enabling and in each frame, so new
 * separator slots get their parts without further calls. When a part is to draw, GetShown walks
 * the list from the front and counts off ranges of slots until it reaches that part; the place in
 * m_Parts thus decides what a part shows.
 */
#include "engine/skeleton/RenderSeparator.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/SkeletonRenderer.h"

namespace halcyon {

/// Where the part behind one that begins at `first` begins.
static int NextBeginning(SkeletonRenderer& whole, int first) {
    const Skeleton& skeleton = *whole.GetSkeleton();
    int next = skeleton.GetSlotCount();
    // Takes the nearest slot beyond `first`, so the order of the names doesn't matter and a name
    // given twice splits once.
    for (const std::string& name : whole.GetSeparatorSlots())
        if (const int slot = skeleton.FindSlot(name); slot > first) next = std::min(next, slot);
    return next;
}

SkeletonPart::Shown SkeletonPart::GetShown() {
    if (!m_Separator || !m_Separator->IsEnabled()) return {};
    const Ref<SkeletonRenderer> whole = m_Separator->GetComponent<SkeletonRenderer>();
    if (!whole || !whole->IsEnabled()) return {};
    int first = -1;
    for (const Ref<SkeletonPart>& part : m_Separator->m_Parts) {
        // With 10 slots and separators at 3 and 7 the parts get 0 to 3, 3 to 7 and 7 to 10.
        // Starting at -1 lets a separator at slot 0 count: the first part is then empty. Parts
        // left over get 10 to 10.
        const int end = NextBeginning(*whole, first);
        if (part == this) return {whole->GetSkeleton().Get(), {std::max(first, 0), end}};
        first = end;
    }
    return {};
}

const std::vector<Ref<SkeletonPart>>& RenderSeparator::GetParts() {
    const Ref<SkeletonRenderer> whole = GetObject() ? GetComponent<SkeletonRenderer>() : nullptr;
    if (whole) whole->m_Separator = this;
    // Two separator slots need three parts, hence the <=. Parts are added but not taken away when
    // the slots become fewer.
    while (whole && m_Parts.size() <= whole->GetSeparatorSlots().size()) {
        const int number = int(m_Parts.size());
        const Ref<SceneObject> object = SceneObject::New("Part " + Text::From(number));
        object->SetLayer(GetObject()->GetLayer());
        object->GetTransform()->SetParent(GetTransform(), false);
        const Ref<SkeletonPart> part = m_Parts.emplace_back(object->AddComponent<SkeletonPart>());
        part->m_Separator = this;
        part->SetSortingLayer(whole->GetSortingLayer());
        // Multiplied in 64 bits, as number * orderStep could overflow an int. Base 0 and step 5
        // give 0, 5, 10.
        part->SetSortingOrder(int(baseOrder + std::int64_t(number) * orderStep));
    }
    return m_Parts;
}

bool RenderSeparator::WasSeen() const {
    return std::ranges::any_of(m_Parts,
                               [](const Ref<SkeletonPart>& part) { return part && part->WasSeen(); });
}

void RenderSeparator::OnDestroyed() {
    // The parts stand on objects of their own, which would otherwise outlive the separator.
    for (const Ref<SkeletonPart>& part : m_Parts)
        if (part) part->GetObject()->Destroy();
}

HALCYON_DESCRIBE(SkeletonPart) {
    type.Stored("separator", &SkeletonPart::m_Separator);
}
HALCYON_DESCRIBE(RenderSeparator) {
    type.Stored("baseOrder", &RenderSeparator::baseOrder)
        .Stored("orderStep", &RenderSeparator::orderStep)
        .Stored("parts", &RenderSeparator::m_Parts)
        .Property("baseOrder", &RenderSeparator::baseOrder)
        .Property("orderStep", &RenderSeparator::orderStep)
        .Property("parts", &RenderSeparator::GetParts);
}

}  // namespace halcyon
