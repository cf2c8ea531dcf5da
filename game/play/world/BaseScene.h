#pragma once

#include "engine/object/Type.h"
#include "game/play/Forward.h"

namespace halcyon {

class Transform;

/// The scene that the player is in, for as long as WorldManager keeps it current. It may be left and entered
/// again while its level stands.
class BaseScene : public Counted {
    HALCYON_CLASS(BaseScene, Counted)
public:
    // What lives in the scene hangs below these. Each is made when it is asked for, and goes with the level.
    virtual Ref<Transform> getRoleRoot() = 0;
    virtual Ref<Transform> getEffectRoot() = 0;
    virtual Ref<Transform> getBuildingRoot() = 0;
    virtual Ref<Transform> getNpcRoot() = 0;
    virtual Ref<Transform> getMonsterRoot() = 0;

    virtual void Enter(int sceneId) { m_IsEnterScene = true; }
    virtual void Leave() { m_IsEnterScene = false; }
    virtual void Destroy() {}  ///< it will not be entered again

    bool IsEnterScene() const { return m_IsEnterScene; }
    virtual bool IsReady() const { return m_IsEnterScene; }

private:
    bool m_IsEnterScene = false;
};

}  // namespace halcyon
