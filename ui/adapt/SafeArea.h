#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Spans its parent with its anchors; its offsets stay.
class SafeAreaFitter final : public Component {
    HALCYON_CLASS(SafeAreaFitter, Component)
protected:
    void OnEnabled() override;
};

/// Marks what reaches below the cut-outs of a screen, as everything does: it changes nothing.
class SafeAreaFullScreenFitter final : public Component {
    HALCYON_CLASS(SafeAreaFullScreenFitter, Component)
};

/// Marks what would keep clear of cut-outs at both sides. The wider canvas does that: this changes nothing.
class SafeAreaLRFitter final : public Component {
    HALCYON_CLASS(SafeAreaLRFitter, Component)
public:
    void HandleCutoutWithScreenSize() {}
};

}  // namespace halcyon
