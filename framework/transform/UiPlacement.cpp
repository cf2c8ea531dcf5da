/*
 * Tests whether an object's centre lies within a mask and places tips next to their targets. Tips
 * are measured in the coordinates of the canvas from GameView, so that canvas must exist when
 * PlaceTip is called.
 */
#include "framework/transform/UiPlacement.h"

#include <cmath>

#include "engine/ui/Mask.h"
#include "engine/ui/RectMask.h"
#include "framework/transform/GameView.h"

namespace halcyon {

Ref<SceneObject> FindMask(ObjectOrComponent object) {
    if (Ref<Mask> mask = object->GetComponentInParent<Mask>()) return mask->GetObject();
    return object->GetComponent<RectMask>() ? object : ObjectOrComponent();
}

bool IsVisibleInMask(ObjectOrComponent object, ObjectOrComponent mask) {
    if (!mask) mask = FindMask(object);
    if (!mask) return true;
    const Ref<Transform> transform = object->GetTransform();
    Vector3 center = transform->GetPosition();
    if (const RectTransform* rect = transform->AsRect()) {
        const auto corners = rect->GetWorldCorners();
        // The mean of two opposite corners is the middle wherever the pivot lies.
        center = (corners[0] + corners[2]) / 2;
    }
    const Ref<RectTransform> area = mask->GetTransform()->AsRect();
    const Vector2 point = area->InverseTransformPoint(center).XY();
    // World coordinates are not exact: what lies on an edge shall do so here too.
    return area->GetRect().Contains({std::round(point.x * 1000) / 1000, std::round(point.y * 1000) / 1000});
}

void PlaceTip(Ref<RectTransform> tip, Ref<RectTransform> target, Vector2 offset) {
    const Ref<Transform> space = GameView::GetCanvas()->GetTransform();
    const Vector2 half = GameView::GetSize() / 2, margin{10, 10};
    const Vector2 least = -half - margin, most = half - margin;

    Rect box = tip->GetBounds(*space);
    const Rect beside = target->GetBounds(*space);
    const bool isOnRight = beside.Center().x > 0;
    // For a target on the right this is half the way: the shift below moves a tip that fits left
    // by its width. With a target from x = 300, an offset of 10 and a centred tip 200 wide, it
    // spans 290 to 490 here and 90 to 290 afterwards.
    tip->SetAnchoredPosition({(isOnRight ? beside.x - offset.x : beside.Right() + offset.x) + box.width / 2,
                              beside.y - offset.y - box.height / 2});

    // Measured again, since the first bounds are those of the old position.
    box = tip->GetBounds(*space);
    Vector2 shift;
    if (isOnRight)
        shift.x = box.Right() > most.x ? most.x - box.Right() : -box.width;
    else if (box.x < least.x)
        shift.x = least.x - box.x;
    if (box.y < least.y)
        shift.y = least.y - box.y;
    else if (box.Top() > most.y)
        shift.y = most.y - box.Top();
    tip->SetAnchoredPosition(tip->GetAnchoredPosition() + shift);
}

}  // namespace halcyon
