#pragma once

#include "game/play/Forward.h"

namespace com::brindle::halcyon::api::scene {
class EffectDetail;
}

namespace halcyon {

/// One thing that happens to an entity: it is hurt, healed, revived. Nothing happens for an unknown type or
/// target; a damaged body is an Error.
void ApplyEffectDetail(const api::scene::EffectDetail& effect);

}  // namespace halcyon
