#pragma once

#include <string>

#include "framework/objectpool/PoolLease.h"

namespace halcyon {

/// A mark on the ground where a skill is about to land.
class WarningBox final : public Counted {
    HALCYON_CLASS(WarningBox, Counted)
public:
    /// Its load is under way. `actionRate` is the speed of its animation.
    static Ptr<WarningBox> New(const std::string& resourcePath, Vector3 position, Quaternion rotation,
                               Vector3 scale, float actionRate);

    void Load();
    void OnLoadComplete(Ref<SceneObject> object);
    void SetTotalTime(float seconds);  ///< 0 or less: it stays
    void Tick();
    void Release();
    bool IsReleased() const { return m_IsReleased; }

private:
    WarningBox() = default;

    std::string m_ResourcePath;
    Vector3 m_Position, m_Scale;
    Quaternion m_Rotation;
    float m_ActionRate = 1, m_LifeLeftTime = 1;
    bool m_AutoDestroy = false, m_IsReleased = false;
    PoolLease m_Display;
};

/// Owns the marks, and ticks them.
class WarningBoxFacade {
    HALCYON_PLAIN(WarningBoxFacade)

    /// Its template's animation of one second is stretched over the time that the add-show row gives.
    static Ptr<WarningBox> Create(int addShowId, Vector3 position, Vector3 direction, Vector3 scale);
    static void Tick();
    static void Clear();
};

}  // namespace halcyon
