#pragma once

#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

/// An object of the scene, whose look is a row of the table "dynamicObjectShow". It takes no actor until it
/// loads a model.
class ObjectDisplayComponent : public DisplayComponent {
    HALCYON_CLASS(ObjectDisplayComponent, DisplayComponent)
public:
    /// What it does over and over in place of idling, by its numbered state or as a wall. A story may have it
    /// do something else, until that ends or the next such word comes.
    void SetRest(const std::string& animation);
    bool HasRest() const { return !m_Rest.empty(); }
    std::string GetIdleName() const override;

protected:
    explicit ObjectDisplayComponent(GameEntity& entity) : Super(entity) {}

    void OnAdd() override;
    void OnEnd() override { ForgetCondition(); }
    bool IsLyingDead() const override { return false; }  ///< also without hit points it shows its state
    Ref<Transform> getRoot() const override;

    bool ChangeShowId(int showId);   ///< false when it is the one that it has
    void LoadShowModel(bool async);  ///< nothing until it has an id
    static bool MayLoadLater();      ///< not in a beginner's scene, where all must stand at once
    void PlayDisappearEffect();

    /// Asks the condition of the entity's own row, and follows it from now on. The kind heeds it in `IsShow`.
    void CheckCondition();
    bool IsConditionFit() const { return m_IsConditionFit; }

    int m_ShowId = -1;
    const DynamicObjectShowCVO* m_Row = nullptr;
    // Beside it, in some kinds
    Ref<NpcStateComponent> m_States;
    Ref<PlotStateComponent> m_Story;

private:
    void OnConditionChange(bool isFit);
    void ForgetCondition();

    std::string m_Rest;
    int m_Condition = 0;  // that it follows
    bool m_IsConditionFit = true;
};

}  // namespace halcyon
