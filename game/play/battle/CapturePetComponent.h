#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

class SimplePooledObject;
struct ItemCVO;

/// What is seen of catching a monster as a pet: the ball that was thrown at it, and over the rarest ones the
/// time that is left. That of a monster which cannot be caught is disabled.
class CapturePetComponent final : public AbstractEntityComponent {
    HALCYON_PART(CapturePetComponent, AbstractEntityComponent)
public:
    explicit CapturePetComponent(GameEntity& entity);
    ~CapturePetComponent() override;

    void InitWithMonsterStaticID(int staticId);
    /// The server's report of a throw. `overTime` ends the window for catching, on the server's clock; 0 or
    /// less leaves that as it is.
    void UpdateServerInfo(bool isCaptured, std::int64_t overTime, int skillId);
    void SetSelected(bool isSelected, int skillId);

    void SetVisibleByPlot(bool visible);
    void SetVisibleByActive(bool visible);
    bool IsShow() const;

    bool IsCapture() const { return m_IsCapture; }
    bool IsLocked() const { return m_OverTime != 0 && m_TotalTime != 0; }  ///< the window is open
    bool IsMVPPet() const;

    // By the first item that the skill uses up
    const ItemCVO* GetItemCvoBySkillId(int skillId) const;
    bool IsCaptureBallSkill(int skillId) const;
    bool IsCaptureFoodSkill(int skillId) const;

private:
    void OnTick(float deltaTime) override;
    void OnRelease() override;
    /// A throw that has caught it plays on after the monster has left.
    bool IsLingering() const override { return m_IsCapture && m_WaitSeconds > 0; }

    bool Init();  ///< at its first use; false without the rows
    void UpdateVisible();
    void ShowMarker();
    void HideMarker();
    void PlacePanel();
    void NotePlace();
    void PlayBall(const std::string& path);
    void OnLeaveScene(const Value&) { EndThrow(); }
    void EndThrow();

    const FightObjectCVO* m_Row = nullptr;
    const PetCVO* m_PetRow = nullptr;  // with it, it is initialised
    int m_SelectSkillId = -1;
    bool m_IsShow = false, m_IsActive = false, m_IsCapture = false, m_IsSelected = false;
    std::uint64_t m_OverTime = 0, m_TotalTime = 0;  // milliseconds
    Ptr<SimplePooledObject> m_Panel;

    float m_WaitSeconds = 0;  // of a throw; the marker stays as it is meanwhile
    TimedCall m_BallFlight;
    Vector3 m_Position, m_OverHead;  // as it was last seen
};

}  // namespace halcyon
