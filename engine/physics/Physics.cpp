/*
 * Answers ray queries by walking through the enabled boxes and asking those on the wanted layers.
 * The ray is shortened as hits are found, so farther boxes drop out by themselves. The single
 * raycast is the sorted one with room for one hit; the ground query keeps just a distance.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

namespace halcyon {

// Bit n stands for layer n: a mask of 5 takes layers 0 and 2, and −1 takes them all.
static bool IsOnLayers(const BoxCollider& box, int layerMask) {
    return unsigned(layerMask) >> unsigned(box.Owner()->GetLayer()) & 1;
}

std::span<RayHit> Physics::RaycastAll(Vector3 from, Vector3 direction, float length, int layerMask,
                                      std::span<RayHit> hits) {
    direction = direction.Normalized();
    std::size_t count = 0;
    // Written so that a NaN direction is turned away as well as one without length.
    if (hits.empty() || !(direction.SquaredLength() > 0)) return {};
    for (BoxCollider* box : BoxCollider::GetEnabled()) {
        if (!IsOnLayers(*box, layerMask)) continue;
        const std::optional<float> distance = box->Meet(from, direction, length);
        if (!distance) continue;
        if (count < hits.size()) ++count;  // else the farthest gives way
        std::size_t place = count - 1;
        // Farther hits move up to make room. With 3 and 7 in a full buffer of two, a hit at 5
        // overwrites the 7 and leaves 3, 5. Equal distances keep the order in which they were
        // found.
        for (; place > 0 && hits[place - 1].distance > *distance; --place)
            hits[place] = hits[place - 1];
        hits[place] = {box, *distance, from + direction * *distance};
        // From here on a box must be at least as near as the last hit, which is why a full buffer
        // may give that one up unasked.
        if (count == hits.size()) length = hits.back().distance;
    }
    return hits.first(count);
}

std::optional<RayHit> Physics::Raycast(Vector3 from, Vector3 direction, float length, int layerMask) {
    RayHit hit;
    return RaycastAll(from, direction, length, layerMask, {&hit, 1}).empty() ? std::nullopt
                                                                             : std::optional(hit);
}

std::optional<float> Physics::RaycastGround(Vector2 from, Vector2 direction, float length, int layerMask) {
    direction = direction.Normalized();
    std::optional<float> nearest;
    // The nearest distance so far is the next length, so whatever is met replaces it without a
    // comparison.
    for (BoxCollider* box : BoxCollider::GetEnabled())
        if (IsOnLayers(*box, layerMask))
            if (const auto met = box->MeetOnGround(from, direction, nearest.value_or(length))) nearest = met;
    return nearest;
}

}  // namespace halcyon
