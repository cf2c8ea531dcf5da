#pragma once

#include <string>
#include <vector>

#include "engine/skeleton/SkeletonRenderer.h"
#include "game/stage/avatar/ActorType.h"
#include "game/stage/avatar/baked/GPUAnimation.h"

namespace halcyon {

/// Plays one name on all the skeletons and baked meshes of a model. The first of each list leads: without its
/// animation the others don't play, and its end is the one that is reported, once.
class MultipleAnimation : public Component {
    HALCYON_CLASS(MultipleAnimation, Component)
public:
    void SetActorType(ActorType type);
    void UpdateUpdateMode();  ///< buildings move on while they are not seen

    bool PlayAnimationWeak(const std::string& name, bool loop, const Callback<void()>& callback = {});
    bool PlayAnimationForce(const std::string& name, bool loop, const Callback<void()>& callback = {});
    const std::string& GetAnimationName() const { return m_AnimationName; }
    void SetPaused(bool isPaused);
    void Release() { m_AnimationName.clear(); }  ///< forgets what plays
    void Renew();                                ///< and takes all back to how it came with its template

    std::vector<Ref<SkeletonRenderer>> animations;
    std::vector<Ref<GPUAnimation>> gpuAnimations;

private:
    bool PlaySkeletons(const std::string& name, bool loop, const Callback<void()>& callback);
    bool PlayBaked(const std::string& name, bool loop, const Callback<void()>& callback);

    ActorType m_ActorType{};
    std::string m_AnimationName;
};

}  // namespace halcyon
