#pragma once

#include <string>

namespace halcyon {

class Json;

/// Content as people write it, in the form that the client reads (see DataNode).
std::string PackJson(const Json& json);

}  // namespace halcyon
