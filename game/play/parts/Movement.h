#pragma once

#include "game/play/Forward.h"

namespace halcyon {

enum class Movement { Start, Step, End, Jump, Turn };

/// Tells of an entity's movement: first its observers, then the whole game, and once more when it is the own
/// player. Of a released entity nobody hears.
void Announce(GameEntity& entity, Movement news);
void Announce(MoveSubject& hub, GameEntity& entity, Movement news);  ///< in place of its own hub

}  // namespace halcyon
