/*
 * Moves the camera and plays sounds for a story. The camera node detaches the camera from its
 * target when its work begins, brings the eye closer on each tick, and hands the new target over
 * once it has arrived. The sound node completes at once for a single sound, but keeps the id of a
 * loop so that a stop or the end of the duration can silence it.
 */
#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "framework/math/MathUtil.h"
#include "game/graph/plot/PlotNode.h"
#include "game/play/entity/GameEntity.h"
#include "game/stage/audio/AudioFacade.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

// The nodes of a story for camera and sound.

/// Glides to a point, or catches up with an entity and then follows it. A larger "speed" is a slower move;
/// 0 is a cut.
class CameraMoveNode final : public PlotNode {
    HALCYON_CLASS(CameraMoveNode, PlotNode)
    static constexpr Vector3 kChest{0, 0, 0.7f};
    static constexpr float kDistance = 10, kTopSpeed = 20, kLeastSmoothTime = 0.0001f;
    // The eye covers a fifth of the remaining gap per tick, whatever the tick's length: a gap of
    // 10 to a resting point is 8 after one tick and 6.4 after two.
    static constexpr float kPartPerFrame = 0.2f, kArrivedWithin = 0.01f;

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("speed", m_MoveSpeed);
        Require("position", m_Position);
        Require("isFollow", m_IsFollow);
    }

    void OnStart() override {
        CameraManager& camera = *CameraManager::GetInstance();
        const bool glides = m_MoveSpeed > 0;
        if (glides) camera.ChangeMoveSpeed(m_MoveSpeed);
        m_CurrentLookAtPosition = camera.GetCurrentLookPosition();
        m_CacheMoveVelocity = {};
        camera.FollowTarget(nullptr);
        if (m_IsFollow) m_FollowTarget = FindActor(m_EntityId);
        if (!m_IsFollow && !glides) camera.LookAtNow(m_Position);
        // A cut is over here, and so is a follow whose entity is not in the scene; the camera then
        // follows nothing.
        if (!glides || HasLostTarget()) Finish();
    }

    void OnTick() override {
        if (!HasStarted()) return;
        // Not `Finish`, which would hand the released entity to the camera.
        if (HasLostTarget()) return complete();
        const Vector3 target = m_IsFollow ? m_FollowTarget.Get()->GetDisplayPosition() + kChest : m_Position;
        const float step = float(Clock::Step());
        // The smooth time is a multiple of the step, so a larger speed is slower: a step of 0.02
        // gives 0.1 at speed 5 and 0.2 at speed 10. The lower limit keeps it above zero when the
        // step is 0.
        m_CurrentLookAtPosition = SmoothDamp(m_CurrentLookAtPosition, target, m_CacheMoveVelocity,
                                             std::max(step * m_MoveSpeed, kLeastSmoothTime), step, kTopSpeed);

        Transform& eye = *CameraManager::GetInstance()->GetCamera()->GetTransform();
        const auto eyeFor = [&](Vector3 point) {
            return MathUtil::GetCameraPosition(point, eye.GetRotation(), kDistance);
        };
        const Vector3 place =
            eye.GetPosition() + (eyeFor(m_CurrentLookAtPosition) - eye.GetPosition()) * kPartPerFrame;
        eye.SetPosition(place);
        // Measured to the place for the target itself, not for the smoothed point, so both the
        // look point and the eye must have caught up.
        if ((place - eyeFor(target)).SquaredLength() < kArrivedWithin * kArrivedWithin) Finish();
    }

    bool HasLostTarget() const {
        return m_IsFollow && (!m_FollowTarget || m_FollowTarget.Get()->IsRelease());
    }
    void Finish() {
        if (m_FollowTarget) CameraManager::GetInstance()->FollowTargetNow(m_FollowTarget);
        complete();
    }

    EntityId m_EntityId = 0;
    Vector3 m_Position, m_CurrentLookAtPosition, m_CacheMoveVelocity;
    float m_MoveSpeed = 0;
    bool m_IsFollow = false;
    Ref<GameEntity> m_FollowTarget;
};

/// A sound that plays once goes on by itself. A loop lasts for the duration, or until the node is stopped.
class SoundNode final : public PlotNode {
    HALCYON_CLASS(SoundNode, PlotNode)

    void ReadSettings() override {
        Require("soundName", m_SoundName);
        Require("isLoop", m_IsLoop);
    }
    void OnStart() override {
        // Stops a loop that an earlier play of this node may have left.
        OnCancel();
        const int sound = AudioFacade::PlaySound(m_SoundName, m_IsLoop);
        if (!m_IsLoop) return complete();
        m_SoundId = sound;
    }
    void OnDurationEnd() override {
        OnCancel();
        complete();
    }
    void OnCancel() override {
        // The exchange forgets the id along with the stop, so a second call does nothing.
        if (m_SoundId > 0) AudioFacade::StopSound(std::exchange(m_SoundId, -1));
    }

    std::string m_SoundName;
    bool m_IsLoop = false;
    int m_SoundId = -1;
};

HALCYON_DESCRIBE(CameraMoveNode) {}
HALCYON_DESCRIBE(SoundNode) {}

}  // namespace halcyon
