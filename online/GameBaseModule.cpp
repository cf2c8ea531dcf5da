/*
 * Forwards a module's own events to its dispatcher and gives scripts the calls that add and remove
 * listeners.
 */
#include "online/GameBaseModule.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void GameBaseModule::dispatchEvent(int code, const Value& payload) {
    m_Events->TellAll(code, payload);
}

HALCYON_DESCRIBE(GameBaseModule) {
    type.Method("addListener", &GameBaseModule::addListener)
        .Method("removeListener", &GameBaseModule::removeListener);
}

}  // namespace halcyon
