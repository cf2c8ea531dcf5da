#pragma once

#include "game/play/presentation/headup/TitleComponent.h"

// The titles of scene objects.
namespace halcyon {

/// A name, a calling below it, and for those with whom a player can make friends, how far that has come.
class NpcTitleComponent final : public TitleComponent {
    HALCYON_CLASS(NpcTitleComponent, TitleComponent)
public:
    explicit NpcTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_NpcTitle", "UI_NpcName"}, {.bone = BoneEnum::Foot_Static}) {}

    void UpdateObjectShowId(int showId);  ///< with nothing to say it does not show
    void OnLanguageChange() override { UpdateName(); }

    void ShowFavorability();               ///< the level that the server has told
    void SetFavorabilityLevel(int level);  ///< only the number; a hidden badge stays hidden
    int GetFavourBilityLevel() const { return m_FavorabilityLevel; }

private:
    void Fill() override;
    void UpdateName();
    int GetObjectType() const;

    const DynamicObjectShowCVO* m_DynamicObjectShowCVO = nullptr;
    std::string m_Name, m_Title;
    int m_FavorabilityLevel = 1;
};

/// Of a building that players defend. Shows only while that is damaged.
class BuildingNpcTitleComponent final : public HealthTitleComponent {
    HALCYON_CLASS(BuildingNpcTitleComponent, HealthTitleComponent)
public:
    explicit BuildingNpcTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_BuildingNpcTitle", "UI_NpcName"}, {.bone = BoneEnum::Spot1}) {}

    void UpdateObjectShowId(int showId);  ///< it has no name until a script calls this
    void UpdateInfo() override;

private:
    void OnHPChange() override { WantWhileHurt(); }
    void Fill() override;

    const DynamicObjectShowCVO* m_Row = nullptr;
};

}  // namespace halcyon
