#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Objects that shall go back to their pools after a while.
class GameObjectDelayRelease final : public Component {
    HALCYON_CLASS(GameObjectDelayRelease, Component)
public:
    /// Counts from now on, also when the object was waiting already; without a delay it goes back at once.
    void DelayRelease(Ref<SceneObject> object, float seconds);
    /// False when it was not waiting.
    bool StopDelayRelease(Ref<SceneObject> object);

    void UpdateDelayRelease();
    void ReleaseAllNow();

private:
    void ReleaseUntil(double time);

    struct Waiting {
        Ref<SceneObject> object;
        double due;
    };
    std::vector<Waiting> m_Waiting;
};

}  // namespace halcyon
