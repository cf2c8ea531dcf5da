#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// What is known of a team's leader: the entity while it is in view, else the server's last word.
class FollowInfo final : public Counted {
    HALCYON_CLASS(FollowInfo, Counted)
public:
    static constexpr int kUnknownScene = -1;

    bool IsValid() const { return m_Leader || m_SceneId != kUnknownScene; }
    int GetSceneId() const { return m_SceneId; }
    Vector3 GetLeaderPosition() const { return m_Leader ? m_Leader.Get()->GetDisplayPosition() : m_Position; }

    void setLeader(GameEntity* leader, int sceneId);
    void setLeaderInfo(const api::team::TeamFollowInfoResponse& response);

private:
    Ref<GameEntity> m_Leader;
    int m_SceneId = kUnknownScene;
    Vector3 m_Position;  // where it was last seen or said to be
};

/// Keeps the own player near the leader of its team, across scenes too. AutoPathModule does the walking, and
/// turns this on and off.
class FollowComponent final : public AbstractEntityComponent, public IMoveObserver {
    HALCYON_PART(FollowComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void startFollow(EntityId leader);
    void stopFollow() { m_IsAutoFollow = m_IsFollowing = false; }
    bool IsAutoFollow() const { return m_IsAutoFollow; }
    void MoveStopped() { m_IsFollowing = false; }
    bool IsCrossScene(int targetSceneId) const { return targetSceneId != m_CurrentSceneId; }

private:
    void OnAdd() override;
    void OnTick(float deltaTime) override;
    void OnEndMove() override { MoveStopped(); }

    void OnFollowInfo(const Value& bytes);
    void LookForLeader();
    float GetSquaredDistance() const;
    void WalkToLeader();

    bool m_IsAutoFollow = false;
    bool m_IsFollowing = false;  // a walk is under way, to:
    Vector3 m_MoveToPosition;
    int m_MoveToSceneId = 0;

    int m_CurrentSceneId = 0;
    EntityId m_LeaderEntityId = 0;
    double m_LastRequestTime = 0;
    const Ptr<FollowInfo> m_LeaderInfo = Make<FollowInfo>();
};

}  // namespace halcyon
