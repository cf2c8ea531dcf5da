#pragma once

#include "engine/object/Ptr.h"
#include "game/play/Forward.h"

/// The server describes whoever comes into view, and again whenever he changes. The summary that the
/// description carries decides the kind of entity.
namespace halcyon::Summaries {

/// Makes and registers it. One whose set-up fails is logged and registered all the same. Nothing for a
/// summary that stands for no entity.
Ptr<GameEntity> Create(const api::scene::AOICreatureDetail& detail);
/// A summary of another kind is logged, and changes nothing.
void Update(GameEntity& entity, const api::scene::AOICreatureDetail& detail);

}  // namespace halcyon::Summaries
