#pragma once

#include <string>

#include "framework/objectpool/PoolLease.h"
#include "game/stage/avatar/Plant.h"

namespace halcyon {

/// The crop of one field or station, on loan from the pool.
class CropModel {
public:
    Ref<Plant> Get() const { return m_Model ? m_Plant : nullptr; }

    /// In place of the last one. `name` is that of a template in Home/Crops/; `position` is in the world.
    void Take(const std::string& name, int plantId, int state, Ref<Transform> parent, Vector3 position);
    void GiveBack() { m_Model.GiveBack(); }

private:
    PoolLease m_Model;
    Ref<Plant> m_Plant;
};

}  // namespace halcyon
