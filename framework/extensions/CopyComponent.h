#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Gives the target the writable properties and the stored fields of a component of exactly its class, and
/// pushes it; nothing when their classes differ. A property that fails is left out.
void PushCopyOf(ScriptStack& stack, Ref<Component> target, Ref<Component> source);

}  // namespace halcyon
