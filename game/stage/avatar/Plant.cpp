/*
 * Switches a crop model between live skeletons and baked meshes and plays animations on the chosen
 * set. SetEnableGPUAnimation stores the choice and shows the matching objects; PlayAnimation reads
 * it to pick its list.
 */
#include "game/stage/avatar/Plant.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/log/XLogger.h"
#include "game/stage/avatar/baked/GPUAnimation.h"

namespace halcyon {

void Plant::SetEnableGPUAnimation(bool enable) {
    m_EnableGPUAnimation = enable;
    // The choice is stored even without figures, but then no object is switched, not even the
    // child looked up below.
    if (m_Animations.empty() && m_GPUAnimations.empty()) return;
    const auto activate = [](auto animations, bool active) {
        for (const auto& animation : animations)
            if (animation) animation->GetObject()->SetActive(active);
    };
    // This child stands for the whole live set: with enable true it goes off as one, and the
    // skeletons' own objects are left alone.
    if (const Ref<Transform> allLive = GetTransform()->Find("EmptySkel"))
        allLive->GetObject()->SetActive(!enable);
    else
        activate(m_Animations, !enable);
    activate(m_GPUAnimations, enable);
}

// The hidden set is not told the name, so after a switch the animation must be played again.
void Plant::PlayAnimation(const std::string& name, bool loop) {
    if (m_EnableGPUAnimation) {
        for (const Ref<GPUAnimation>& animation : m_GPUAnimations)
            if (animation) animation->Play(name, loop);
    } else {
        for (const Ref<SkeletonRenderer>& animation : m_Animations)
            if (animation) XLogger::Guard([&] { animation->GetTracks()->SetAnimation(0, name, loop); });
    }
}

HALCYON_DESCRIBE(Plant) {
    type.Constant("State_Empty", State_Empty)
        .Constant("State_Grow", State_Grow)
        .Constant("State_Harvest", State_Harvest)
        .Setting("animations", &Plant::m_Animations)
        .Setting("GPUAnimations", &Plant::m_GPUAnimations)
        .Stored("enableGPUAnimation", &Plant::m_EnableGPUAnimation)
        .Property("EnableGPUAnimation", &Plant::GetEnableGPUAnimation, &Plant::SetEnableGPUAnimation)
        .Property("PlantId", &Plant::PlantId)
        .Property("State", &Plant::State)
        .Method("PlayAnimation", &Plant::PlayAnimation);
}

}  // namespace halcyon
