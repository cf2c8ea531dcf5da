#pragma once

#include <string>

#include "engine/asset/Curve.h"
#include "engine/asset/DataAsset.h"
#include "engine/core/Math.h"
#include "framework/objectpool/PoolLease.h"
#include "game/play/Forward.h"

namespace halcyon {

class Tween;

/// The swing with which a drop sets out for its owner: two curves over 0 to 1.
class SceneDropMoveData final : public DataAsset {
    HALCYON_CLASS(SceneDropMoveData, DataAsset)
public:
    Curve MoveXCurve, MoveYCurve;
    float Duration = 1;
};

/// One item that has dropped. It jumps to its spot and lies there; picked up, it flies to its owner as an
/// effect. It is only a show: the item was the owner's all along.
class DropItem final : public Counted {
    HALCYON_CLASS(DropItem, Counted)
public:
    DropItem();
    ~DropItem() override;

    void Show();
    void PickUp();  ///< one that was not shown, or whose owner is gone or far, is released
    void Update();  ///< a frame of the flight
    void Release();

    bool IsRelease() const { return m_IsRelease; }
    bool IsJump() const { return m_IsJump; }

    int ItemId = 0, Count = 0, Quality = 1;
    EntityId DropBelongerId = 0;
    std::string DropBelongerName;
    Vector3 Pos, DropPos;          ///< where it comes from, and where it lands
    std::uint64_t time = 0;        ///< of its creation, in the server's milliseconds
    float FirstFlyTime = 0;        ///< seconds of the swing
    bool IsInstantiation = false;  ///< has been shown
    bool IsMove = false;           ///< flies

private:
    Ref<Transform> FindPart(std::string_view name) const;
    void Dress();
    void Jump(float progress);
    void Land();
    void StopTweens();
    void LeaveGround();
    void Swing();
    void FlyTo(const GameEntity& owner);

    // On the ground
    PoolLease m_Object, m_Label;
    Ptr<XEffect> m_Glow;
    Ptr<Tween> m_Spin, m_Jump;
    Quaternion m_IconAtRest;

    // In the air
    Ptr<XEffect> m_FlyEffect;
    float m_FlyDelay = 0, m_FlyTime = 0, m_FlySpeed = 0;
    float m_SwingSide = 1;
    Vector3 m_FlyOffset;  // from the owner's feet

    bool m_IsJump = false, m_IsRelease = false;
};

}  // namespace halcyon
