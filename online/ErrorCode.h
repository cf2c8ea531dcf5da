#pragma once

#include "engine/object/Type.h"

namespace halcyon {

class ErrorCode {
    HALCYON_PLAIN(ErrorCode)

    /// Logs an error of the server and raises On_ErrorCode, so that a screen can tell the player.
    static void Error(int errorId);
};

}  // namespace halcyon
