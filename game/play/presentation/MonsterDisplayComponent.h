#pragma once

#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

/// It takes no actor until it is shown, and lingers to die or to be caught.
class MonsterDisplayComponent final : public DisplayComponent {
    HALCYON_CLASS(MonsterDisplayComponent, DisplayComponent)
public:
    explicit MonsterDisplayComponent(GameEntity& entity) : Super(entity) {}

    void initDisplay();  ///< the entity knows its row
    void CapturingSuccess();
    /// How it stands about until the next one, if its model knows that animation.
    void SetMood(std::string animation);
    std::string GetIdleName() const override;
    void Die() override;

    void TryChangeFaceTo(Vector3 direction) override;
    float GetVolumeRadius() const override;
    float GetFightOffset() const override;

private:
    void OnAdd() override { initDisplay(); }
    Ref<Transform> getRoot() const override;
    void LoadAvatarObject() override;
    void OnLoadComplete() override;
    void ShowMood();
    void ShowBirth();

    const FightObjectCVO* m_Row = nullptr;
    bool m_IsBirthPlayed = false;
    std::string m_Mood;
};

}  // namespace halcyon
