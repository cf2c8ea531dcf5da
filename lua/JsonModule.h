#pragma once

#include "engine/script/ScriptObjects.h"

namespace halcyon {

/// Fills the module "json" of the scripts:
///
///     encode(value)  a table whose keys are 1 to n is a list; others have their keys sorted
///     decode(text)   null is nil; unsigned 64-bit integers keep their bits
void FillJsonModule(ScriptTable& module);

}  // namespace halcyon
