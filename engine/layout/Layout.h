#pragma once

#include "engine/ui/RectTransform.h"

namespace halcyon {

/// What an element asks for along one axis, in UI units. Negative: it does not matter to it.
struct LayoutSizes {
    float minimum = -1;
    float preferred = -1;
    float flexible = -1;  ///< its share of what is left over
};

/// A component whose object has sizes of its own in a layout. Graphics have their preferred size without it.
class ILayoutElement {
public:
    virtual ~ILayoutElement() = default;
    /// Within a pass the elements below have been measured before.
    virtual void Measure(RectTransform::Axis axis) {}
    virtual LayoutSizes GetLayoutSizes(RectTransform::Axis axis) const = 0;
};

/// A component that sizes or places rectangles within a layout pass. It may also activate, park and resize
/// cells there.
class ILayoutController {
public:
    virtual ~ILayoutController() = default;
    virtual void SetLayoutHorizontal() = 0;
    virtual void SetLayoutVertical() = 0;
};

/// The layout pass. It measures what lies below a rectangle from the bottom up, each element by the size that
/// it will have, and sets it out from the top down: first horizontally, then vertically, so that the height
/// of a text may follow from its width.
namespace Layout {

/// Before the next drawing. The mark travels up to the outermost of the layout groups around the rectangle;
/// without a layout it costs little. Sizes, places among siblings and what graphics show mark by themselves.
void MarkForRebuild(RectTransform& rect);
void MarkForRebuild(const Component& component);  ///< its object's rectangle, if it has one
/// All that lies below it, now.
void RebuildNow(Ref<RectTransform> rect);
/// The frame loop does, before the canvases build their meshes.
void RebuildMarked();

/// All components of the object together. The largest wish counts, but a LayoutElement goes first.
LayoutSizes GetSizes(const RectTransform& rect, RectTransform::Axis axis);

}  // namespace Layout
}  // namespace halcyon
