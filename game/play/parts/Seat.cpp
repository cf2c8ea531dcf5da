/*
 * Describes Seat to the object system; Index and Passenger are given with a getter only, and a
 * passenger changes through SetPassenger.
 */
#include "game/play/parts/Seat.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(Seat) {
    type.Constructor<int>()
        .Property("Index", &Seat::GetIndex)
        .Property("Passenger", &Seat::GetPassenger)
        .Method("GetTransform", &Seat::GetTransform)
        .Method("SetTransform", &Seat::SetTransform)
        .Method("SetPassenger", &Seat::SetPassenger)
        .Method("IsOccupied", &Seat::IsOccupied);
}

}  // namespace halcyon
