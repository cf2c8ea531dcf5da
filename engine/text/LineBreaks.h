#pragma once

#include <string_view>
#include <vector>

namespace halcyon {

/// For each character, whether a line may end before it: at blanks, between Han characters but not before
/// their closing punctuation, between the words of Thai, which writes none.
void FindLineBreaks(std::u32string_view text, std::vector<bool>& before);

}  // namespace halcyon
