#pragma once

#include "framework/constants/GmSwitch.h"

namespace halcyon {

/// The aids of game masters, as scripts reach them.
class GmUtil : public GmSwitch {
    HALCYON_PLAIN(GmUtil)

    /// Shows or closes the debug overlay, as `GameConsts::ShowDebug` says now. Showing it starts the scripts.
    static void ShowGmTools();
};

}  // namespace halcyon
