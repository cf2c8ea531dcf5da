#pragma once

#include <memory>
#include <string>

#include "game/play/battle/BattleMessages.h"
#include "game/play/entity/GameEntity.h"
#include "game/play/fx/HeldSound.h"

namespace halcyon {

class ScriptMessage;

/// A dash, a push or a pull: carries an entity in a straight line, by the server's clock, to a point or to
/// another entity. It runs beside the entity's states.
class PosTransferState final : public Counted {
    HALCYON_CLASS(PosTransferState, Counted)
public:
    explicit PosTransferState(GameEntity& owner) : m_Owner(&owner) {}

    // From where it is now. A source that cannot be read is an Error and changes nothing.
    void StartTransfer(const api::scene::PosChangeNotify& notify);
    void StartTransfer(const api::scene::SkillElement& element);
    void StartFrom(const ScriptMessage& source);  ///< one of the two

    void Tick();
    void StopTransfer();
    bool isPosTransfering() const { return m_IsPosTransfering; }
    /// What the server says of its walk meanwhile counts when it is over. False when none runs.
    bool Postpone(const api::scene::AOIMoveNotify& notify);

    void PlayContinuousAudio(const std::string& name) { m_Sound.Play(GetOwner(), name); }
    void StopContinuousAudio() { m_Sound.Stop(); }

private:
    static constexpr float kUsualSpeed = 20;

    GameEntity& GetOwner() const { return Need(m_Owner.Get(), "the owner of a transfer"); }
    void Start(Vector3 end, float speed, GameEntity* followed);
    void SetRunning(bool isRunning);

    const Ref<GameEntity> m_Owner;
    Ref<GameEntity> m_TargetEntity;
    Vector3 m_CurrentPos, m_TargetPos;
    float m_Speed = kUsualSpeed;  // some kinds go on with that of the last one
    std::uint64_t m_LastStepTime = 0;
    std::shared_ptr<const api::scene::AOIMoveNotify> m_Postponed;
    HeldSound m_Sound;
    bool m_IsPosTransfering = false;
};

}  // namespace halcyon
