/*
 * Gives the backdrop, once created, a SafeAreaFullScreenFitter unless it already has one.
 */
#include "ui/window/DModal.h"

#include "engine/object/ClassBuilder.h"
#include "ui/adapt/SafeArea.h"

namespace halcyon {

void DModal::OnCreated() {
    GetOrAddComponent<SafeAreaFullScreenFitter>();
}

HALCYON_DESCRIBE(DModal) {}

}  // namespace halcyon
