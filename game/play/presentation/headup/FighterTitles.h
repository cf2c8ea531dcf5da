#pragma once

#include "game/play/presentation/headup/TitleComponent.h"

// The titles of those who walk and fight.
namespace halcyon {

/// A player's or a mercenary's. A setting hides those of all but the own player.
class ActorTitleComponent final : public HealthTitleComponent {
    HALCYON_CLASS(ActorTitleComponent, HealthTitleComponent)
public:
    explicit ActorTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_ActorTitle", "UI_ActorName"}, {.bone = BoneEnum::Foot_Shadow, .flies = true},
                true) {}
    void UpdateInfo() override;

private:
    void OnAdd() override;
    void OnHPChange() override;
    void Fill() override;
    void ShowDeath() const;
};

/// Shows only while the monster is hurt, and near the own player.
class MonsterTitleComponent final : public HealthTitleComponent {
    HALCYON_CLASS(MonsterTitleComponent, HealthTitleComponent)
public:
    explicit MonsterTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_MonsterTitle", "UI_MonsterName"}, {.bone = BoneEnum::Foot_Shadow, .range = 12}) {
    }
    void UpdateInfo() override;

private:
    void OnHPChange() override { WantWhileHurt(); }
    void Fill() override;
};

/// Names the master too. The setting for other players' titles hides those of their pets.
class PetTitleComponent final : public HealthTitleComponent {
    HALCYON_CLASS(PetTitleComponent, HealthTitleComponent)
public:
    explicit PetTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_PetTitle", "UI_PetName"}, {.bone = BoneEnum::Foot_Shadow}) {}
    void UpdateInfo() override;
    void OnLanguageChange() override { WriteName(); }

private:
    void OnAdd() override;
    void Fill() override;
    void OnSettingChange(bool showsOthers);
    void WriteName() const;
};

}  // namespace halcyon
