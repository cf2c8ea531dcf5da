#pragma once

#include <optional>

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// What stands in a scene by a row of SceneDynamicObjectCTable: a person, a portal, a vehicle, a wall. The
/// client makes these itself; those that the server shows are in ServerObjects.h.
class DynamicEntity : public GameEntity {
    HALCYON_CLASS(DynamicEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

    /// Binds it to its rows and sets the components by them. Without the row: an Error.
    void setDynamicObjectId(int id);
    void initWithConfig(int id);  ///< and stands it where the row says

    const SceneDynamicObjectCVO* GetRow() const { return m_CVO; }
    int GetShowId() const;
    int GetNpcType() const;  ///< a SceneDynamicObjectType; 0 without a row
    std::string GetName() const override;
    void ShowRowLook();  ///< that it has in its first state when no story gives it another

protected:
    /// The functions of a row's answers whose parameter is the key of another row.
    enum class Answer { AirWall = 4, Vehicle = 5, WildDig = 6 };

    void OnInitComponents() override;
    virtual void initComponentConfig(const SceneDynamicObjectCVO& row);

    std::optional<int> FindAnswer(Answer function) const;  ///< the parameter of the first
    void InitRangeTrigger(const SceneDynamicObjectCVO& row);

private:
    void OnReplacementChange(const Value& display);

    const SceneDynamicObjectCVO* m_CVO = nullptr;
    const DynamicObjectShowCVO* m_DynamicObjectShowCVO = nullptr;
};

/// One who only appears in a story. It has a look, but no row of its own.
class PlotDynamicEntity final : public GameEntity {
    HALCYON_CLASS(PlotDynamicEntity, GameEntity)
public:
    static const int kEntityType;
    using Super::Super;

    void setObjectShowId(int showId);

    int GetShowId() const { return m_ShowId; }
    std::string GetName() const override;

private:
    void OnInitComponents() override;

    int m_ShowId = 0;
    const DynamicObjectShowCVO* m_DynamicObjectShowCVO = nullptr;
};

}  // namespace halcyon
