#pragma once

#include "engine/events/PointerEvent.h"

namespace halcyon {

/// Hands drags on its object over to that of another component, and clicks on to the pointer listener there.
class XUIEventBubble final : public Component, public IBeginDragHandler, public IPointerClickHandler {
    HALCYON_CLASS(XUIEventBubble, Component)
public:
    void OnBeginDrag(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;

private:
    Ref<Component> m_Receiver;
};

/// Turns drags on its object into callbacks.
class XUIDragEventListener final : public Component,
                                   public IBeginDragHandler,
                                   public IDragHandler,
                                   public IEndDragHandler {
    HALCYON_CLASS(XUIDragEventListener, Component)
public:
    /// The object's listener; it gets one if it has none.
    static Ref<XUIDragEventListener> Get(const Ref<SceneObject>& object);

    Callback<void(Ref<SceneObject> object, Vector2 delta)> onDragCallback;  ///< since the last drag event
    Callback<void()> onBeginDrag, onDrag, onEndDrag;

    const Ptr<PointerEvent>& CurrentPointerData() const { return m_PointerData; }  ///< of the last event

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    Ptr<PointerEvent> m_PointerData;
};

/// Tells when its object is switched on and off.
class XUIEnableDisableListener final : public Component {
    HALCYON_CLASS(XUIEnableDisableListener, Component)
public:
    using Listener = Callback<void(Ref<SceneObject> object)>;
    void SetEnableDisableEvent(Listener listener) { m_Listener = std::move(listener); }

protected:
    void OnEnabled() override { m_Listener(GetObject()); }
    void OnDisabled() override { m_Listener(GetObject()); }

private:
    Listener m_Listener;
};

}  // namespace halcyon
