#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Small services of the game, most of them for scripts.
class GameUtil {
    HALCYON_PLAIN(GameUtil)

    static int getJobBranch(int jobId) { return jobId / 10 * 10; }
    static std::string GetProgressValueStr(double thousandths);  ///< "12.5%" for 12500; two decimals at most
};

}  // namespace halcyon
