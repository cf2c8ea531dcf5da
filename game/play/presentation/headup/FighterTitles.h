#pragma once

#include "game/play/presentation/headup/TitleComponent.h"

// The titles of those who walk and fight. They are placed in every frame.
namespace halcyon {

/// A player's or a mercenary's. A setting hides those of all but the own player.
class ActorTitleComponent final : public HealthTitleComponent {
    HALCYON_CLASS(ActorTitleComponent, HealthTitleComponent)
public:
    explicit ActorTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_ActorTitle", "UI_ActorName"}, true) {}
    void UpdateInfo() override;

private:
    void OnAdd() override;
    void OnRelease() override;
    void OnTick(float) override { UpdatePosition(); }
    void OnHPChange() override;
    void OnInit() override;
    Vector3 GetOffset() const override;
    void ShowDeath() const;
};

/// Shows only while the monster is hurt, and near the own player.
class MonsterTitleComponent final : public HealthTitleComponent {
    HALCYON_CLASS(MonsterTitleComponent, HealthTitleComponent)
public:
    explicit MonsterTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_MonsterTitle", "UI_MonsterName"}) {}
    void UpdateInfo() override;
    void OnLanguageChange() override { UpdateInfo(); }

private:
    void OnTick(float) override;
    void OnHPChange() override;
    void Show() override;
    void OnInit() override;
    Vector3 GetOffset() const override { return GetBoneOffset(BoneEnum::Foot_Shadow); }
    bool IsInRange() const;
};

/// Names the master too. The setting for other players' titles hides those of their pets.
class PetTitleComponent final : public HealthTitleComponent {
    HALCYON_CLASS(PetTitleComponent, HealthTitleComponent)
public:
    explicit PetTitleComponent(GameEntity& entity) : Super(entity, {"UI_PetTitle", "UI_PetName"}) {}
    void UpdateInfo() override;
    void OnLanguageChange() override { WriteName(); }

private:
    void OnAdd() override;
    void OnRelease() override;
    void OnTick(float) override { UpdatePosition(); }
    void OnHPChange() override;
    void OnInit() override;
    Vector3 GetOffset() const override { return GetBoneOffset(BoneEnum::Foot_Shadow); }
    void OnSettingChange(bool showsOthers) { SetVisibleBySetting(showsOthers || m_IsMasterPet); }
    void WriteName() const;

    bool m_IsMasterPet = false;
};

}  // namespace halcyon
