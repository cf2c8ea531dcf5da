#pragma once

#include "engine/script/ScriptObjects.h"

namespace halcyon {

/// Fills the module "protobuf" of the scripts, which reads and writes every message of the schemas:
///
///     encode("Vec2", {x = 1, y = 2})   the bytes; fields have the names of the schema
///     decode("Vec2", bytes)            absent messages and unset members of a oneof are nil
///
/// Names of messages may leave out the package "com.brindle.halcyon.api.". Enumerations are numbers, and may
/// be given by name. Lists count from 1. Unsigned 64-bit numbers keep their bits.
void FillProtobufModule(ScriptTable& module);

}  // namespace halcyon
