#pragma once

#include "engine/scene/Component.h"

// What scenes and templates put on their objects to let them run by themselves. All go by scaled time.
namespace halcyon {

/// Shows an object for a fixed time and hides it for a random one, again and again. Without an object to show
/// it destroys its own.
class SpecialEffectsDisplay final : public Component {
    HALCYON_CLASS(SpecialEffectsDisplay, Component)
public:
    Ref<SceneObject> ShowObject;
    float startTime = 0;            ///< of the next showing, on its own clock
    bool startTimeIsRandom = true;  ///< the first one begins after 0 to 9 whole seconds
    float minIntervalTime = 1, maxIntervalTime = 2;
    float displayTime = 1;  ///< 0 stops the clock
    int ShowTimes = -1;     ///< only counted down

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void OnDisplay(bool isShown);

    bool m_IsShown = false;
    float m_Time = 0;
};

/// Circles about the world's x axis, facing the origin.
class Sun final : public Component {
    HALCYON_CLASS(Sun, Component)
protected:
    void OnFrame() override;

private:
    float m_RotateSpeed = 1;  // degrees a second
    float m_CurrentDistance = 100, m_CurrentRotateX = 0;
};

/// Destroys its object after two seconds.
class ObjAutoDestory final : public Component {
    HALCYON_CLASS(ObjAutoDestory, Component)
public:
    void DeleteObj() { GetObject()->Destroy(); }

protected:
    void OnCreated() override { CallLater(2, {this, &ObjAutoDestory::DeleteObj}); }
};

}  // namespace halcyon
