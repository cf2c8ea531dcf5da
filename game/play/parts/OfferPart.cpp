/*
 * Passes the trigger's enter and leave responses on to the interactive module, and does nothing
 * while there is none.
 */
#include "game/play/parts/OfferPart.h"

#include "framework/modules/ModuleManager.h"
#include "game/play/world/InteractiveModule.h"

namespace halcyon {

void OfferPart::OnEntityEnterResponse() {
    if (const auto offers = Module<InteractiveModule>()) offers->TriggerEnter(GetEntity());
}

void OfferPart::OnEntityLeaveResponse() {
    if (const auto offers = Module<InteractiveModule>()) offers->TriggerLeave(GetEntity());
}

}  // namespace halcyon
