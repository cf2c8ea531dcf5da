#pragma once

namespace halcyon {

class Object;
struct ObjectSlot;

/// The slot right before an object in memory: a handle then finds both in one place. Null for one that was
/// not allocated alone.
ObjectSlot* FindSlotBeside(Object* made);

}  // namespace halcyon
