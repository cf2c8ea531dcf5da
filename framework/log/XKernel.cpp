/*
 * Answers scripts' questions about the program, partly from the platform and the text fields,
 * partly with constants.
 */
#include "engine/controls/TextField.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/Type.h"
#include "engine/platform/System.h"
#include "framework/constants/FixedMembers.h"

namespace halcyon {

/// What scripts ask about the program.
class XKernel {
    HALCYON_PLAIN(XKernel)

    static inline bool IsApplicationQuiting = false;  ///< the scripts' own flag
};

// The quitting flag is bound as a variable, not through a function. Sampling calls are accepted
// without effect, so scripts can leave them in.
HALCYON_DESCRIBE(XKernel) {
    type.Method("Initialize", &NoEffect<>)
        .Property("IsMobilePlatform", &System::IsMobile)
        .Method("IsSmallApp", &Always<false>)
        .Property("IsDebugVersion", &Always<false>)
        .Property("Version", &Always<1>)
        .Property("IsTyping", &TextField::IsAnyEdited)
        .Property("IsApplicationQuiting", &XKernel::IsApplicationQuiting)
        .Method("BeginSample", &NoEffect<Value>)
        .Method("EndSample", &NoEffect<>);
}

}  // namespace halcyon
