#pragma once

#include "game/play/SummaryNames.h"
#include "game/play/kinds/DynamicEntity.h"

// The scene objects that the server brings into view, because it keeps their state. Each summary names a row;
// without that row it is an Error.
namespace halcyon {

/// Something to dig up or to pick.
class CollectionEntity final : public DynamicEntity {
    HALCYON_CLASS(CollectionEntity, DynamicEntity)
public:
    static const int kEntityType;
    using Super::Super;

    void initWithSummary(const api::scene::AOIWildDigSummary& summary);
    void PrepareToRemove();  ///< where the row says so, its model stays for the last transition

private:
    void OnInitComponents() override;
    void initComponentConfig(const SceneDynamicObjectCVO& row) override;
};

/// A chest, a lever: it has a state for everybody, or one for each player. From state 1 on it is used up.
class CommonStateNPCEntity final : public DynamicEntity {
    HALCYON_CLASS(CommonStateNPCEntity, DynamicEntity)
public:
    static const int kEntityType;
    using Super::Super;

    void initWithSummary(const api::scene::AOICommonStateSummary& summary);
    void updateWithSummary(const api::scene::AOICommonStateSummary& summary);
    void upDateRangeTrigger(int state);

private:
    void OnInitComponents() override;
    void initComponentConfig(const SceneDynamicObjectCVO& row) override;
};

/// A building that players defend. It looks as its hit points are.
class BuildingNpcEntity final : public DynamicEntity {
    HALCYON_CLASS(BuildingNpcEntity, DynamicEntity)
public:
    using Super::Super;
    void initWithSummary(const api::scene::AOIProtectedBuildingSummary& summary);

private:
    void OnInitComponents() override;
    void initComponentConfig(const SceneDynamicObjectCVO& row) override;
};

/// A piece of track, which only shows its state.
class RailwayNpcEntity final : public DynamicEntity {
    HALCYON_CLASS(RailwayNpcEntity, DynamicEntity)
public:
    using Super::Super;
    void initWithSummary(const api::scene::AOIRailwaySummary& summary);
    void updateWithSummary(const api::scene::AOIRailwaySummary& summary);

private:
    void OnInitComponents() override;
    void initComponentConfig(const SceneDynamicObjectCVO& row) override;
};

}  // namespace halcyon
