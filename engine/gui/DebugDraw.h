#pragma once

#include "engine/core/Math.h"

namespace halcyon {

class DrawList;

/// Lines in the world that last for this frame and lie over everything, as the first camera sees them that
/// draws the default layer to the screen. Only development builds show them.
namespace DebugDraw {

void Line(Vector3 from, Vector3 to, Color color = {1, 1, 1, 1});
void WireBox(Vector3 center, Vector3 size, Color color = {1, 1, 1, 1});

void Flush(DrawList* overlay);  ///< for the frame loop

}  // namespace DebugDraw
}  // namespace halcyon
