#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/events/EventIds.h"
#include "framework/events/XEventDispatcher.h"

namespace halcyon {

/// The bus that all parts of the game share. A listener's exception is logged, and the others hear the event.
class GlobalEventListener {
    HALCYON_PLAIN(GlobalEventListener)
    using Listener = XEventDispatcher::Listener;

    static XEventDispatcher& Events();
    static void AddListener(int id, const Listener& listener);
    static void RemoveListener(int id, const Listener& listener);
    static void DispatchEvent(int id, const Value& argument = {});

    // Hooks around the handlers of every click.
    using ClickCallback = Callback<void(Ref<SceneObject> clicked)>;
    static void SetClickStartCallback(ClickCallback callback);
    static void SetClickEndCallback(ClickCallback callback);
    static void DispatchStartClickEventLister(Ref<SceneObject> clicked);
    static void DispatchEndClickEventLister(Ref<SceneObject> clicked);
};

}  // namespace halcyon
