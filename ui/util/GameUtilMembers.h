#pragma once

#include <string>

namespace halcyon {

/// "Lv.7" in the player's language. Scripts find it in GameUtil.
std::string LvToString(int level);

}  // namespace halcyon
