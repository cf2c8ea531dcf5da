#pragma once

#include "framework/transform/ObjectOrComponent.h"

namespace halcyon {

/// What hides parts of the object: the nearest mask on it and above, else a clipper on itself.
Ref<SceneObject> FindMask(ObjectOrComponent object);
/// Whether its centre is within the mask, or its own one. Without any it is visible.
bool IsVisibleInMask(ObjectOrComponent object, ObjectOrComponent mask);

/// Puts a tip below its target and beside it, toward the middle of the screen, and keeps it on the screen.
/// Both hang on anchors in the middle of the canvas.
void PlaceTip(Ref<RectTransform> tip, Ref<RectTransform> target, Vector2 offset);

}  // namespace halcyon
