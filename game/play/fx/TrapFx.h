#pragma once

#include "game/play/fx/EffectFx.h"

namespace halcyon {

class GPUAnimation;
class SkeletonRenderer;

/// On the root of a trap's template. Each phase of the trap has a child, and an animation of either kind.
class TrapFx final : public EffectFx {
    HALCYON_CLASS(TrapFx, EffectFx)
public:
    static constexpr const char *StartAnimationName = "birth", *IdleAnimationName = "idle",
                                *TriggerAnimationName = "trigger", *EndAnimationName = "death";

    void HideAll();
    void Appear();
    void Wait();
    void Spring();
    void GoOff();

    // Any of them may be missing.
    Ref<SkeletonRenderer> skeleton;
    Ref<GPUAnimation> gpuAnimation;
    Ref<SceneObject> start, idle, trigger, end;
    float startDuration = 1, endDuration = 1;  ///< seconds

private:
    void Animate(const char* name, bool loop);
};

}  // namespace halcyon
