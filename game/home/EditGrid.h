#pragma once

#include "engine/scene/SceneObject.h"

namespace halcyon {

/// The lines on the ground while the home is edited: a patch that stays below the camera.
class EditGrid {
public:
    explicit EditGrid(float cellsPerSquare) : m_CellsPerSquare(cellsPerSquare) {}

    void Show();
    void Hide();
    void FollowCamera();
    void Release();

private:
    const float m_CellsPerSquare;  // along a side
    Ref<SceneObject> m_Object;
};

}  // namespace halcyon
