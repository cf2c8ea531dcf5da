#pragma once

#include <vector>

#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

HALCYON_ENUM(LineDirectionType, FromSourceToDestination, FromDestinationToSource)

/// On the root of a line effect's template, which is made one unit long, along +x.
class LineEffectFx final : public Component {
    HALCYON_CLASS(LineEffectFx, Component)
public:
    void Stretch(float length);
    void Relax();  ///< tiling and rates as they were made

    BoneEnum sourceHangBone = BoneEnum::Root, destinationHangBone = BoneEnum::Root;
    float speed = 0;  ///< units a second by which it grows; 0: it is whole at once
    LineDirectionType directionType = LineDirectionType::FromSourceToDestination;

    // What stretches
    std::vector<Ref<ParticleSystem>> particleSystemParm;  ///< they emit all along it, each unit at their rate
    std::vector<Ref<Renderer>> renderTiling;              ///< their picture repeats
    Ref<Transform> scaleContainer;

private:
    template <class Part>
    struct PerUnit {
        Ref<Part> part;
        float amount;
    };
    void Measure();

    // Kept with the instance, and not with the effect that has it for now, so they are true for the next one.
    std::vector<PerUnit<ParticleSystem>> m_Rates;
    std::vector<PerUnit<Renderer>> m_Tilings;
    Ptr<PropertyBlock> m_Block;  // from the measuring on
};

}  // namespace halcyon
