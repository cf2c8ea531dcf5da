/*
 * Describes a building's record and its batches of produce to the type system, so that code which
 * goes by names can make them, read their fields and call the batch methods.
 */
#include "game/home/HomeBuildingInfo.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(ProduceInfo) {
    type.Constructor<>()
        .Property("produceStaticId", &ProduceInfo::produceStaticId)
        .Property("count", &ProduceInfo::count)
        .Property("finishTime", &ProduceInfo::finishTime)
        .Property("reduceTime", &ProduceInfo::reduceTime);
}

// IsBroken is not described: HomeBuildings::Show sets it when a building cannot be made, and
// UpdateBuildingPlanData clears it again, so it stays between those two.
HALCYON_DESCRIBE(HomeBuildingInfo) {
    using Self = HomeBuildingInfo;
    type.Constructor<>()
        .Property("Id", &Self::Id)
        .Property("BuildingLevelId", &Self::BuildingLevelId)
        .Property("VariantId", &Self::VariantId)
        .Property("IndexX", &Self::IndexX)
        .Property("IndexY", &Self::IndexY)
        .Property("FinishTime", &Self::FinishTime)
        .Property("SkinId", &Self::SkinId)
        .Property("State", &Self::State)
        .Property("Sequence", &Self::Sequence)
        .Property("Locked", &Self::Locked)
        .Property("PetId", &Self::PetId)
        .Property("PetStaticId", &Self::PetStaticId)
        .Property("ProducList", &Self::ProducList)
        .Method("AddProduce", &Self::AddProduce)
        .Method("CanGrow", &Self::CanGrow)
        .Method("ClearProduce", &Self::ClearProduce);
}

}  // namespace halcyon
