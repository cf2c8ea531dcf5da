#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/scene/SceneObject.h"
#include "game/home/HomeCells.h"

namespace halcyon {

/// What marks the locked ranges in the level: a border object each, with a wall that shows when the player
/// comes near.
class HomeBorders {
public:
    explicit HomeBorders(HomeCells& cells) : m_Cells(cells) {}

    void Create(int sceneGroupId);
    void Release() { m_Ranges.Clear(); }

    bool Unlock(int rangeId);  ///< with its cells; false without a row
    /// True when the player has come near an edge of the unlocked area, or left one.
    bool FollowPlayer(Vector3 position);
    void SetAllBorderWallVisible(bool isVisible);  ///< until the player is followed again

private:
    struct HomeRange {
        bool IsNearBorder(int x, int y) const;

        CellRect cells;
        Ref<SceneObject> border, wall;
        bool isUnlocked = false;
    };

    HomeCells& m_Cells;
    OrderedMap<int, HomeRange> m_Ranges;
    static constexpr std::pair kNoEdge{-1, -1};
    std::pair<int, int> m_NearEdge = kNoEdge;  // its column and its row, or -1
};

}  // namespace halcyon
