#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace halcyon {

class GPUAnimation;
class SkeletonRenderer;

/// The model of a crop. It may hold its figures twice, live and baked, and shows one of the two sets.
class Plant : public Component {
    HALCYON_CLASS(Plant, Component)
public:
    static constexpr int State_Empty = -1, State_Grow = 0, State_Harvest = 4;

    bool GetEnableGPUAnimation() const { return m_EnableGPUAnimation; }
    void SetEnableGPUAnimation(bool enable);
    void PlayAnimation(const std::string& name, bool loop);

    int PlantId = 0, State = 0;

protected:
    void OnCreated() override { SetEnableGPUAnimation(m_EnableGPUAnimation); }

private:
    std::vector<Ref<SkeletonRenderer>> m_Animations;
    std::vector<Ref<GPUAnimation>> m_GPUAnimations;
    bool m_EnableGPUAnimation = false;
};

}  // namespace halcyon
