#pragma once

#include "engine/object/Type.h"

namespace halcyon {

class ErrorCode {
    HALCYON_PLAIN(ErrorCode)

    /// Reports an error of the server to the log and raises On_ErrorCode, so that a screen can tell the
    /// player.
    static void Error(int errorId);
};

}  // namespace halcyon
