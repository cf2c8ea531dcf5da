#pragma once

#include <optional>

#include "game/play/Forward.h"
#include "game/play/fx/PlacedEffect.h"

namespace halcyon {

class Tween;

/// An effect in the world; EffectResFacade makes and ticks them. Its template points along +x. Its lifetime
/// counts from its creation, not from the arrival of its instance.
class XEffect final : public PlacedEffect {
    HALCYON_CLASS(XEffect, PlacedEffect)
public:
    explicit XEffect(std::string effectPath, Callback<void()> onLoaded = {});
    ~XEffect() override;

    void SetPosition(Vector3 position);
    Vector3 GetPosition() const;  ///< in the world; without an instance, as it was set
    /// Along the ground. Given before the arrival, it also turns a template without `isRotate`.
    void SetDirection(Vector3 direction);
    Vector3 getDirection() const { return m_Direction; }
    void SetScale(Vector3 scale);
    void SetScale(float x, float y, float z) { SetScale({x, y, z}); }
    float getTotalTime() const { return m_LifeTime; }

    /// On the template's bone of that display; without `follow` only where that bone is now.
    void hangEffect(DisplayComponent* display, GameEntity* attacker = nullptr, bool follow = true);
    void unHang();  ///< it stays where it is

    // These need the instance.
    void SetName(std::string name);
    void MoveTo(Vector3 target, float seconds);
    void UpdateSortingOrder(int order);
    template <class T>
    Ref<T> GetComponent() const {
        const Ref<SceneObject> instance = GetInstance();
        return instance ? instance->GetComponent<T>() : nullptr;
    }

    void Tick() override;

private:
    void OnArrived(SceneObject& instance) override;
    void OnRelease() override;

    void Turn(Vector3 direction);
    float GetYawFor(Vector3 direction) const;
    bool IsMirrored() const;
    void Attach();
    void Place();
    void ApplyExtras();
    void TurnFromAttacker(float leastAside, float mostAside);
    void Unbind();
    void OnSortingOrderChange(int order) { UpdateSortingOrder(order - 1); }
    void OnMoved(float share);
    void StopMove();

    float m_UnhangTime = 0;
    Vector3 m_Direction, m_RandomOffset;
    Vector3 m_Facing;  // the last direction that it was turned to
    float m_Yaw = 0;   // on its bone

    bool m_IsFollowActor = false;
    std::optional<Vector3> m_Spot;  // where it was put down, in place of its position
    Quaternion m_BoneRotation;      // of the bone that it was taken from
    bool m_IsTakenMirrored = false;
    Ptr<DisplayComponent> m_HangedParent;
    Ptr<GameEntity> m_Bearer, m_Attacker;  // held, so that both still tell where they were last
    Ref<Tween> m_Move;
    Vector3 m_MoveFrom, m_MoveTo;
};

}  // namespace halcyon
