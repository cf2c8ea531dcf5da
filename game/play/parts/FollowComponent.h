#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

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

/// Keeps the own player near the leader whom AutoPathModule names, across scenes too. Whatever else he has to
/// do comes first.
class FollowComponent final : public AbstractEntityComponent {
    HALCYON_PART(FollowComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void startFollow(EntityId leader);
    void stopFollow();
    bool IsAutoFollow() const;
    void MoveStopped() { m_MoveToSceneId = FollowInfo::kUnknownScene; }  ///< it sets out anew
    void ForgetLeader() { m_LeaderInfo->setLeader(nullptr, FollowInfo::kUnknownScene); }
    bool IsCrossScene(int targetSceneId) const;

private:
    void OnAdd() override;
    void OnTick(float deltaTime) override;

    void OnFollowInfo(const Value& bytes);
    void LookForLeader(EntityId leader);
    float GetSquaredDistance() const;
    void WalkToLeader();

    // Where the last walk led
    Vector3 m_MoveToPosition;
    int m_MoveToSceneId = FollowInfo::kUnknownScene;

    double m_LastRequestTime = 0;
    const Ptr<FollowInfo> m_LeaderInfo = Make<FollowInfo>();
};

}  // namespace halcyon
