#pragma once

#include "engine/scene/Transform.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// One place in a vehicle.
class Seat final : public Counted {
    HALCYON_CLASS(Seat, Counted)
public:
    explicit Seat(int index) : m_Index(index) {}

    int GetIndex() const { return m_Index; }  ///< from 1

    /// In the vehicle's model; nothing until that has come.
    Ref<Transform> GetTransform() const { return m_Transform; }
    void SetTransform(Ref<Transform> node) { m_Transform = node; }

    GameEntity* GetPassenger() const { return m_Passenger.Get(); }
    void SetPassenger(GameEntity* passenger) { m_Passenger = passenger; }
    bool IsOccupied() const { return bool(m_Passenger); }

private:
    const int m_Index;
    Ref<Transform> m_Transform;
    Ref<GameEntity> m_Passenger;
};

}  // namespace halcyon
