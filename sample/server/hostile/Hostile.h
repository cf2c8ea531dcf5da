#pragma once

#include <cstdint>

namespace halcyon::practice {

class Session;

/// Sends the hostile message of that number, and answers its id. Seed and number decide all of it but the
/// present time. Each thousand, counted from 0, holds every id that the client handles.
/// `tells`: it is also printed, before the client has it.
int SendHostile(Session& session, std::uint32_t seed, std::uint32_t number, bool tells);

}  // namespace halcyon::practice
