#pragma once

#include <deque>
#include <vector>

#include "game/play/world/DropItem.h"
#include "online/GameBaseModule.h"

namespace com::brindle::halcyon::api::scene {
class DropAoiShowNotify;
}

namespace halcyon {

/// The drops of the scene. Each is picked up when its owner walks onto it or away from it, or after a while,
/// and none lives longer than 15 seconds.
class SceneDropModule final : public GameBaseModule {
    HALCYON_CLASS(SceneDropModule, GameBaseModule)
public:
    /// For those of its owners who can be seen.
    void CreateDropItemByNotify(const api::scene::DropAoiShowNotify& notify);
    void CreateDropItem(EntityId owner, int itemId, int count, int quality, Vector3 from, Vector3 to);
    void Clear();

    float EvaluateX(float progress) const { return m_MoveData->MoveXCurve.Evaluate(progress); }
    float EvaluateY(float progress) const { return m_MoveData->MoveYCurve.Evaluate(progress); }
    Vector2 randomDropPos(float radius) const;  ///< in a square; the radius is at least 1

private:
    void OnInit() override;
    void OnDestroy() override { Clear(); }
    void OnDropAoiShowNotify(const api::scene::DropAoiShowNotify& notify);
    void OnEntityMoving(const Value& entity);
    void TimerUpdate();

    DropItem& Add(EntityId owner, int itemId, int count, int quality, Vector3 from, Vector3 to);
    void StartTimers();
    void ShowNext();
    void PickUpLater(std::int64_t milliseconds);
    void PickUpOverdue();

    std::vector<Ptr<DropItem>> m_Drops;   // the oldest first
    std::deque<Ptr<DropItem>> m_Unshown;  // a heap of loot is spread over frames
    TimedCall m_Showing, m_PickingUp;
    Ptr<SceneDropMoveData> m_MoveData = Make<SceneDropMoveData>();
};

}  // namespace halcyon
