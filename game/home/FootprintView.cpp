/*
 * Keeps two kinds of ground marks, made from one tile template: a tile per cell below a parent of
 * their own, and a single tiled plate in the building layer. Resize stores the footprint and lays
 * out again whatever exists already. What is hidden stays loaded for the next time, until Destroy.
 */
#include "game/home/FootprintView.h"

#include "assets/facade/ResFacade.h"
#include "engine/render/SpriteRenderer.h"
#include "game/home/HomeCells.h"
#include "game/play/fx/SceneRoot.h"

namespace halcyon {

static constexpr Color kEnableColor{0.706f, 0.921f, 0.384f, 1}, kDisableColor{0.976f, 0.435f, 0.408f, 1};

FootprintView::Tile FootprintView::MakeTile(Ref<Transform> parent) {
    const Ref<SceneObject> object = ResFacade::LoadGameObjectByPath("Home/Terrain/EditGrid_Fill.prefab");
    if (!object) return {};
    const Ref<SpriteRenderer> picture = object->GetComponentInChildren<SpriteRenderer>();
    object->GetTransform()->SetParent(parent, false);
    if (picture) picture->GetTransform()->SetLocalScale({1, 1, 1});
    return {object, picture};
}

void FootprintView::Resize(int width, int height) {
    m_Width = width;
    m_Height = height;
    // Either mark may not exist yet: SizeFoundation checks for itself, while LayOutCells needs the
    // cells' parent. Marks made later read the stored size.
    SizeFoundation();
    if (m_CellParent) LayOutCells();
}

void FootprintView::Destroy() {
    HideCells();  // their parent may be taken from its pool again before the frame ends
    if (m_CellParent) m_CellParent->Destroy();
    if (m_Foundation.object) m_Foundation.object->Destroy();
    m_Cells.clear();
}

// ---- The cells ----

void FootprintView::ShowCells(Ref<Transform> parent) {
    if (m_CellParent) return m_CellParent->SetActive(true);
    if (!parent) return;
    m_CellParent = SceneObject::New("grids");
    m_CellParent->GetTransform()->SetParent(parent, false);
    // Tiles of an earlier parent would otherwise count as present in LayOutCells.
    m_Cells.clear();
    LayOutCells();
}

void FootprintView::HideCells() {
    if (m_CellParent) m_CellParent->SetActive(false);
}

void FootprintView::LayOutCells() {
    const int count = m_Width * m_Height;
    // A tile that failed to load is stored empty, so the loop ends and indices still match cells.
    while (int(m_Cells.size()) < count)
        m_Cells.push_back(MakeTile(m_CellParent->GetTransform()));
    for (int i = 0; i < int(m_Cells.size()); ++i) {
        const Ref<SceneObject> cell = m_Cells[i].object;
        if (!cell) continue;
        // After shrinking from 3 x 2 to 2 x 2, tiles 4 and 5 go off; with width 2, tile 3 lands at
        // column 1, row 1.
        cell->SetActive(i < count);
        if (i < count)
            cell->GetTransform()->SetLocalPosition(Vector3(float(i % m_Width), 0, float(i / m_Width)) *
                                                   HomeCells::CellSize);
    }
}

void FootprintView::MarkCell(int index, bool canPlace) {
    if (index >= 0 && index < int(m_Cells.size()) && m_Cells[index].picture)
        m_Cells[index].picture->SetColor(canPlace ? kEnableColor : kDisableColor);
}

// ---- The foundation ----

void FootprintView::ShowFoundation(bool isShown, Vector3 position) {
    // `position` counts only when the plate is made; afterwards MoveFoundation moves it.
    if (m_Foundation.object) return m_Foundation.object->SetActive(isShown);
    if (!isShown) return;
    m_Foundation = MakeTile(GetSceneRoot(SceneRoot::Building));
    // Below the cells of a building that is carried over it
    if (const auto picture = m_Foundation.picture) picture->SetSortingOrder(picture->GetSortingOrder() - 1);
    MoveFoundation(position);
    SizeFoundation();
}

void FootprintView::MoveFoundation(Vector3 position) {
    if (m_Foundation.object) m_Foundation.object->GetTransform()->SetPosition(position);
}

void FootprintView::SizeFoundation() {
    if (!m_Foundation.picture) return;
    m_Foundation.picture->SetTiled(true);
    m_Foundation.picture->SetSize(Vector2(float(m_Width), float(m_Height)) * HomeCells::CellSize);
}

}  // namespace halcyon
