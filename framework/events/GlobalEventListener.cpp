/*
 * Forwards static calls to one shared dispatcher, which is created on first use, and keeps two
 * click hooks apart from it. Listeners are many per id, whereas each hook is a single slot.
 */
#include "framework/events/GlobalEventListener.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

// Setting a hook replaces the one before; nothing is chained.
GlobalEventListener::ClickCallback g_OnClickStart, g_OnClickEnd;

}  // namespace

XEventDispatcher& GlobalEventListener::Events() {
    // The Ptr is allocated and never deleted, so the bus outlives other static objects, and
    // listeners can still be removed while the program exits.
    static auto& bus = *new Ptr<XEventDispatcher>(new XEventDispatcher);
    return *bus;
}
void GlobalEventListener::AddListener(int id, const Listener& listener) {
    Events().AddListener(id, listener);
}
void GlobalEventListener::RemoveListener(int id, const Listener& listener) {
    Events().RemoveListener(id, listener);
}
void GlobalEventListener::DispatchEvent(int id, const Value& argument) {
    // TellAll rather than DispatchEvent, so one listener's exception does not keep the event from
    // the rest.
    Events().TellAll(id, argument);
}

void GlobalEventListener::SetClickStartCallback(ClickCallback callback) {
    g_OnClickStart = std::move(callback);
}
void GlobalEventListener::SetClickEndCallback(ClickCallback callback) {
    g_OnClickEnd = std::move(callback);
}
void GlobalEventListener::DispatchStartClickEventLister(Ref<SceneObject> clicked) {
    g_OnClickStart(clicked);
}
void GlobalEventListener::DispatchEndClickEventLister(Ref<SceneObject> clicked) {
    g_OnClickEnd(clicked);
}

HALCYON_DESCRIBE(GlobalEventListener) {
    type.Method("AddListener", &GlobalEventListener::AddListener)
        .Method("RemoveListener", &GlobalEventListener::RemoveListener)
        .Method("DispatchEvent", &GlobalEventListener::DispatchEvent, nullptr)
        .Method("SetClickStartCallback", &GlobalEventListener::SetClickStartCallback)
        .Method("SetClickEndCallback", &GlobalEventListener::SetClickEndCallback)
        .Method("DispatchStartClickEventLister", &GlobalEventListener::DispatchStartClickEventLister)
        .Method("DispatchEndClickEventLister", &GlobalEventListener::DispatchEndClickEventLister);
}

}  // namespace halcyon
