#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace halcyon {

/// The parts as one text, which is kept for good: asking for it again allocates nothing. For the paths of
/// assets that are named again and again. Main thread only.
const std::string& Intern(std::initializer_list<std::string_view> parts);

}  // namespace halcyon
