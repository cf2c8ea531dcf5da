#pragma once

#include "game/play/fx/PlacedEffect.h"

namespace halcyon {

/// An effect inside a window. It lives its whole duration from the arrival of its instance.
class XUIEffect final : public PlacedEffect {
    HALCYON_CLASS(XUIEffect, PlacedEffect)
public:
    /// Its load is under way. Until it is told, it ends by itself if its template has a duration.
    static Ptr<XUIEffect> Create(std::string effectPath);

    void SetLoadCompleteCallback(Callback<void()> callback);
    void setAutoDestroy(bool autoDestroy) override;
    float getTotalTime() const { return m_LifeTime - m_Age; }  ///< that is left

    void SetPosition(Vector3 position);
    Vector3 GetPosition() const;
    void SetRotation(float x, float y, float z);
    void SetScale(float x, float y, float z);

    void Tick() override;

private:
    explicit XUIEffect(std::string effectPath) : Super(std::move(effectPath)) { m_AutoDestroy = true; }
    void OnArrived(SceneObject& instance) override;
    void OnRelease() override {}

    Quaternion m_Rotation;
    bool m_DestroyByResource = true;
};

}  // namespace halcyon
