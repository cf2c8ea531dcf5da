#pragma once

#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

class Transform;

/// The scene that the player is in, or on the way to, for as long as WorldManager keeps it current.
class BaseScene : public Counted {
    HALCYON_CLASS(BaseScene, Counted)
public:
    // What lives in the scene hangs below these. Each is made when it is asked for, and goes with the level.
    virtual Ref<Transform> getRoleRoot() = 0;
    virtual Ref<Transform> getEffectRoot() = 0;
    virtual Ref<Transform> getBuildingRoot() = 0;
    virtual Ref<Transform> getNpcRoot() = 0;
    virtual Ref<Transform> getMonsterRoot() = 0;

    virtual void Enter(int sceneId) = 0;
    virtual void Leave() = 0;    ///< the level stands on, and may be entered again
    virtual void Destroy() = 0;  ///< it will not be entered again

    virtual bool IsEnterScene() const = 0;
    virtual bool IsReady() const = 0;
};

}  // namespace halcyon
