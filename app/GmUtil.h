#pragma once

#include "framework/constants/GmSwitch.h"

namespace halcyon {

/// The aids of game masters, as scripts reach them.
class GmUtil : public GmSwitch {
    HALCYON_PLAIN(GmUtil)
};

}  // namespace halcyon
