/*
 * Describes the facade's three functions to the object system under their own names.
 */
#include "scripted/LuaFacade.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(LuaFacade) {
    type.Method("NewTable", &LuaFacade::NewTable)
        .Method("GetTable", &LuaFacade::GetTable)
        .Method("GetFunction", &LuaFacade::GetFunction);
}

}  // namespace halcyon
