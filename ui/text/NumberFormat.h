#pragma once

#include <string>
#include <string_view>

namespace halcyon {

/// A number in a format that scripts give:
///
///     "F1"  1234.5      "N2"  1,234.50      "P0"  123,450%      two decimals unless the letter has a count
///     "0.00", "#,##0.#", "000", "x0%"       "0" is a digit that is always there, "#" one that may be missing
///
/// With any other format the number is written as it is.
std::string FormatNumber(float number, std::string_view format);

}  // namespace halcyon
