#pragma once

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// Where a building stands on the home's cells, what it covers, and what it was before it was picked up.
class BuildingEditComponent final : public AbstractEntityComponent {
    HALCYON_PART(BuildingEditComponent, AbstractEntityComponent)
public:
    using Super::Super;

    // The entity has changed.
    void UpdateBuildingSetting();
    void UpdateVariant();

    void SetPosition(int index);  ///< of the cell at its lower left corner
    void PickUp();
    void PutDown();
    bool CheckPlace();  ///< whether each of its cells may take it
    void SetOriginalPositionIndex(int index) { m_OldPositionIndex = index; }

    int GetPositionIndex() const { return m_PositionIndex; }
    int GetOldPositionIndex() const { return m_OldPositionIndex; }
    int GetOldVariantId() const { return m_OldVariantId; }
    int GetOldSkinId() const { return m_OldSkinId; }
    bool IsPickedUp() const { return m_IsEditMode; }
    bool IsCanPlace() const { return m_IsCanPlace; }
    bool CanEdit() const;

    // In cells from its corner. A rectangle includes its end; (-1, -1) there means none.
    int GetGridWidth() const { return m_GridWidth; }
    int GetGridHeight() const { return m_GridHeight; }
    Vector2 GetUnwalkableStart() const { return m_Unwalkable.start; }
    Vector2 GetUnwalkableEnd() const { return m_Unwalkable.end; }
    Vector2 GetForceWalkableStart() const { return m_ForceWalkable.start; }
    Vector2 GetForceWalkableEnd() const { return m_ForceWalkable.end; }

    bool IsTmpBuilding = false;  ///< made while editing; the server does not know it there
    bool IsCreate = false;       ///< the edit under way creates it

private:
    struct Rectangle {
        Vector2 start, end{-1, -1};
    };

    void RememberLook();
    void ReadFootprint();

    int m_GridWidth = 4, m_GridHeight = 4;
    Rectangle m_Unwalkable, m_ForceWalkable;
    int m_PositionIndex = -1, m_OldPositionIndex = -1, m_OldVariantId = -1, m_OldSkinId = -1;
    bool m_IsCanPlace = false, m_IsEditMode = false, m_CanEdit = false;
};

}  // namespace halcyon
