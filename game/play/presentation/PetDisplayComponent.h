#pragma once

#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

/// Pets, at their master's side or at home. Those at his side come and go in a puff.
class PetDisplayComponent final : public DisplayComponent {
    HALCYON_CLASS(PetDisplayComponent, DisplayComponent)
public:
    explicit PetDisplayComponent(GameEntity& entity) : Super(entity) {}

    void InitDisplay(int petId);
    void RecallPet();  ///< hides it

    float GetVolumeRadius() const override;
    float GetFightOffset() const override;

private:
    void OnAdd() override;
    void OnEnd() override;
    Ref<Transform> getRoot() const override;
    void LoadAvatarObject() override;
    void OnLoadComplete() override;
    void OnSettingChange(bool showsOthers);
    void ShowCall();
    bool IsFightPet() const;  ///< else it lives at home

    const PetCVO* m_Pet = nullptr;
    const FightObjectCVO* m_Fighter = nullptr;
    double m_AddTime = 0;
};

}  // namespace halcyon
