#pragma once

#include <vector>

#include "game/play/presentation/ObjectDisplayComponent.h"

namespace halcyon {

class Seat;

/// An object that stands on its shadow.
class IdlingDisplayComponent : public ObjectDisplayComponent {
    HALCYON_CLASS(IdlingDisplayComponent, ObjectDisplayComponent)
public:
    virtual void SetNpcShowId(int showId);

    float GetVolumeRadius() const override;

protected:
    explicit IdlingDisplayComponent(GameEntity& entity) : Super(entity) {}

private:
    void OnLoadComplete() override;
};

/// People, gates, walls and vehicles of a scene's table.
class NpcDisplayComponent final : public IdlingDisplayComponent {
    HALCYON_CLASS(NpcDisplayComponent, IdlingDisplayComponent)
public:
    explicit NpcDisplayComponent(GameEntity& entity) : Super(entity) {}

    void SetNpcShowId(int showId) override;
    void SetIgnoreCondition(bool ignores) { m_IgnoreCondition = ignores; }  ///< from the next vote on
    void InitSeat(const std::vector<Ptr<Seat>>& seats);  ///< each at "Seats/Seat" + its index in the model

    bool IsShow() const override;
    void Die() override { PlayDisappearEffect(); }

private:
    void LoadAvatarObject() override { LoadShowModel(MayLoadLater()); }

    bool m_IgnoreCondition = false;
};

/// The cast of a story, which cannot wait for a model.
class PlotDisplayComponent final : public IdlingDisplayComponent {
    HALCYON_CLASS(PlotDisplayComponent, IdlingDisplayComponent)
public:
    explicit PlotDisplayComponent(GameEntity& entity) : Super(entity) {}

private:
    void OnAdd() override {
        Super::OnAdd();
        LoadActor();
    }
    void LoadAvatarObject() override { LoadShowModel(false); }
};

}  // namespace halcyon
