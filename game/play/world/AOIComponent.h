#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"
#include "game/play/world/GridContainer.h"

namespace halcyon {

/// Keeps its entity in the right cell, and knows whether the own player sees it.
class AOIComponent final : public AbstractEntityComponent, public IMoveObserver {
    HALCYON_PART(AOIComponent, AbstractEntityComponent)
public:
    explicit AOIComponent(GameEntity& entity);

    /// On, it counts as standing where the camera looks.
    void ScanWithCamera(bool withCamera) {
        m_ScanWithCamera = withCamera;
        Wake();
    }
    Vector3 GetAoiPosition() const;
    AOIGrid* getGrid() const { return m_Cell.Get(); }
    void setGrid(AOIGrid* cell) { m_Cell = cell; }

    void SetInView(bool isInView);  ///< its display hears of it, also when nothing changes
    bool InAOI = false;

    void OnMoving() override { FollowEntity(); }
    void OnSyncDisplayPos() override { FollowEntity(); }

private:
    void OnAdd() override { SetInView(false); }
    void OnStart() override { m_Container->Add(GetEntity()); }
    void OnTick(float) override;
    void OnRelease() override;
    void FollowEntity();

    void OnTargetEnterAOI(GameEntity& target) const { target.Get<AOIComponent>()->SetInView(true); }
    void OnTargetLeaveAOI(GameEntity& target) const { target.Get<AOIComponent>()->SetInView(false); }

    const Ptr<GridContainer> m_Container;
    Ptr<AOIGrid> m_Cell;
    bool m_ScanWithCamera = false;
};

}  // namespace halcyon
