#pragma once

#include "game/play/presentation/headup/TitleComponent.h"

// The titles of scene objects. Most of these never move, so they are placed only when there is a reason.
namespace halcyon {

/// A name, a calling below it, and for those with whom a player can make friends, how far that has come.
class NpcTitleComponent final : public TitleComponent, public ILoadObserver, public IMoveObserver {
    HALCYON_CLASS(NpcTitleComponent, TitleComponent)
public:
    explicit NpcTitleComponent(GameEntity& entity) : Super(entity, {"UI_NpcTitle", "UI_NpcName"}) {}

    void UpdateObjectShowId(int showId);  ///< with nothing to say it disables itself
    void OnLanguageChange() override { UpdateName(); }

    void ShowFavorability();               ///< the level that the server has told
    void SetFavorabilityLevel(int level);  ///< only the number; a hidden badge stays hidden
    int GetFavourBilityLevel() const { return m_FavorabilityLevel; }

private:
    void OnActorLoadComplete() override { UpdatePosition(); }
    void OnMoving() override { UpdatePosition(); }
    void OnSyncDisplayPos() override { UpdatePosition(); }
    void Show() override;
    void OnInit() override;
    Vector3 GetOffset() const override;
    void UpdateName();
    int GetObjectType() const;

    const DynamicObjectShowCVO* m_DynamicObjectShowCVO = nullptr;
    std::string m_Name, m_Title;
    int m_FavorabilityLevel = 1;
};

/// Of a building that players defend. Shows only while that is damaged.
class BuildingNpcTitleComponent final : public HealthTitleComponent, public ILoadObserver {
    HALCYON_CLASS(BuildingNpcTitleComponent, HealthTitleComponent)
public:
    explicit BuildingNpcTitleComponent(GameEntity& entity)
        : Super(entity, {"UI_BuildingNpcTitle", "UI_NpcName"}) {}

    void UpdateObjectShowId(int showId);  ///< it has no name until a script calls this

private:
    void OnActorLoadComplete() override { UpdatePosition(); }
    void OnHPChange() override;
    void Show() override { SetContentShown(IsHurt()); }
    void OnInit() override;
    Vector3 GetOffset() const override { return GetBoneOffset(BoneEnum::Spot1); }

    std::string m_Name, m_Title;
};

}  // namespace halcyon
