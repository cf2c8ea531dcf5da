#pragma once

#include "ui/tween/XTweenAnim.h"

namespace halcyon {

/// On a window's object: how the window appears when it opens.
class XWindowTween final : public XTweenAnimList {
    HALCYON_CLASS(XWindowTween, XTweenAnimList)
};

}  // namespace halcyon
