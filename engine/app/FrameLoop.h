#pragma once

namespace halcyon {

class FrameRenderer;

namespace FrameLoop {

/// One frame that lasts `step` seconds; what happens in it stands in FrameLoop.cpp, top to bottom. Tests run
/// frames one by one, and without a renderer nothing is drawn.
void RunFrame(double step, FrameRenderer* renderer = nullptr);

}  // namespace FrameLoop
}  // namespace halcyon
