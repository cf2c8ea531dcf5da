#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/play/world/CellGrid.h"

// Scenery is active only in the cells around the point that is looked at. It never moves.
namespace halcyon {

/// An object of the scenery that is drawn.
class RendererAOIEntity final : public Counted {
    HALCYON_CLASS(RendererAOIEntity, Counted)
public:
    RendererAOIEntity(Ref<SceneObject> object, std::uint64_t id);

    std::uint64_t GetId() const { return m_Id; }
    Vector3 GetPosition() const { return m_Position; }
    Layer GetLayer() const { return m_Object->GetLayer(); }
    void SetVisible(bool isVisible);

private:
    bool Yes() const { return true; }
    bool No() const { return false; }
    Vector3 GetMoveDirection() const { return {}; }

    const Ref<SceneObject> m_Object;
    const Vector3 m_Position;
    const std::uint64_t m_Id;
};

class SceneAOIGrid final : public GridCell {
    HALCYON_CLASS(SceneAOIGrid, GridCell)
public:
    using Super::Super;

    void EnterGrid(RendererAOIEntity& object);
    std::vector<Ptr<RendererAOIEntity>> GetEntities() const { return m_Entities; }
    int GetCount() const { return int(m_Entities.size()); }
    bool IsVisible() const { return m_IsVisible; }
    void SetVisible(bool isVisible);

private:
    std::vector<Ptr<RendererAOIEntity>> m_Entities;  // by address
    bool m_IsVisible = true;
};

class SceneGridContainer final : public CellGrid<SceneAOIGrid> {
    HALCYON_CLASS(SceneGridContainer, Counted)
public:
    using CellGrid::CellGrid;
    void Add(RendererAOIEntity& object) { GetGridByPos(object.GetPosition())->EnterGrid(object); }
};

/// One grid, and the window of it that is shown.
class SingleSceneAOIScanner final : public Counted {
    HALCYON_CLASS(SingleSceneAOIScanner, Counted)
public:
    explicit SingleSceneAOIScanner(float cellSize) : m_Grid(Make<SceneGridContainer>(cellSize)) {}

    void AddActor(RendererAOIEntity& object) { m_Grid->Add(object); }
    void SetLookPosition(Vector3 position);
    void Clear();  ///< the objects stay as they are
    int GetEntityCount() const;
    int GetVisionCount() const;

private:
    const Ptr<SceneGridContainer> m_Grid;
    SceneGridContainer::Window m_Window;  // empty before the first scan
};

/// Level 0 has small cells, for what stands on the ground; level 1 large ones, for ground and water. Other
/// numbers mean the nearer of the two.
class SceneAOIScanner final : public Counted {
    HALCYON_CLASS(SceneAOIScanner, Counted)
public:
    bool AddActor(RendererAOIEntity& object, int level);
    void SetLookPosition(Vector3 position);
    void Clear();
    int GetEntityCount(int level) const { return Level(level).GetEntityCount(); }
    int GetVisionCount(int level) const { return Level(level).GetVisionCount(); }

private:
    SingleSceneAOIScanner& Level(int level) const { return *m_Levels[level > 0]; }

    const Ptr<SingleSceneAOIScanner> m_Levels[2]{Make<SingleSceneAOIScanner>(12.f),
                                                 Make<SingleSceneAOIScanner>(250.f)};
};

}  // namespace halcyon
