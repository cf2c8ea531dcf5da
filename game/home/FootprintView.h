#pragma once

#include <vector>

#include "engine/scene/Transform.h"

namespace halcyon {

class SpriteRenderer;

/// What marks the ground of a building while the home is edited: a cell each for one that is carried, and one
/// plate for those that stand. Both are made when they are first shown.
class FootprintView {
public:
    void Resize(int width, int height);

    void ShowCells(Ref<Transform> parent);
    void HideCells();
    void MarkCell(int index, bool canPlace);  ///< row by row

    void ShowFoundation(bool isShown, Vector3 position);
    void MoveFoundation(Vector3 position);

    void Destroy();

private:
    void LayOutCells();
    void SizeFoundation();

    struct Tile {
        Ref<SceneObject> object;
        Ref<SpriteRenderer> picture;
    };
    static Tile MakeTile(Ref<Transform> parent);

    int m_Width = 1, m_Height = 1;
    Ref<SceneObject> m_CellParent;
    std::vector<Tile> m_Cells;  // those that a smaller footprint leaves over are only switched off
    Tile m_Foundation;
};

}  // namespace halcyon
