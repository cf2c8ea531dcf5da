/*
 * Gives widgets a life cycle that runs once and carries pointer events to whoever listens. Hook
 * puts handlers on an object's listener, OnPointer drops events without a hearer, and Raise calls
 * the inner callback, then the outer one. HookPart makes a container the inner hearer of its part,
 * so events climb from part to container, and IsHeard follows the same way up. SetUIValueInner
 * lets a widget fill its parts through XUIUtils and logs what fails.
 */
#include "ui/widget/XBaseComponent.h"

#include "engine/core/Boundary.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "framework/log/XLogger.h"
#include "framework/pointer/XUIEventListener.h"
#include "framework/transform/XTransformUtil.h"
#include "ui/util/XUIUtils.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

/// One that fails keeps nothing from the window, list or group that it is in.
void XBaseComponent::InitComponent() {
    // The flag is set before the call, so a nested InitComponent returns at once and a failed
    // initialisation is not tried again.
    if (!std::exchange(m_Inited, true)) Guarded(ToString(), [this] { OnInitComponent(); });
}
void XBaseComponent::DestroyComponent() {
    // Runs once as well, but unguarded: an exception from OnDestroyComponent reaches the caller.
    if (!std::exchange(m_Destroyed, true)) OnDestroyComponent();
}
void XBaseComponent::OnDestroyComponent() {
    // Only the outer callbacks go; the inner ones and the container link stay. An override has to
    // call this method to drop them, as XInputItem does.
    for (Slot& slot : m_Hearers)
        slot.outer = {};
}

bool XBaseComponent::IsHeard(WidgetEvent event) const {
    const Slot& hearers = m_Hearers[int(event)];
    // HookPart gives a part an inner callback whether or not anyone listens further up, so for
    // such a part the container is asked instead. The inner callback counts only without a
    // container.
    return hearers.outer || (hearers.container ? hearers.container->IsHeard(event) : bool(hearers.inner));
}

void XBaseComponent::Raise(WidgetEvent event, const XClickParam& param, bool makesSound) {
    const Slot& hearers = Hearers(event);
    hearers.inner(param);
    // The inner callback may have destroyed this widget, so this is checked before its slot is
    // read again. An outer callback that the inner one has just set or cleared is taken as it is
    // now.
    if (IsGone() || !hearers.outer) return;
    // Only a click with an outer callback gets here, so one heard by the container alone makes no
    // sound at this level.
    if (event == WidgetEvent::Click && makesSound && param.actionGO)
        CallEventOnClick(UIAudioType::Click, param.actionGO->GetName());
    hearers.outer(param);
}

void XBaseComponent::CallEventOnClick(UIAudioType audioType, std::string buttonName) {
    // A widget outside a window skips this silently.
    if (Ref<XUIWindow> window = GetComponentInParent<XUIWindow>())
        window->CallEventOnClick(audioType, buttonName);
}

RectTransform* XBaseComponent::GetRectTransform() const {
    return GetTransform()->AsRect();
}

void XBaseComponent::Hook(const Ref<SceneObject>& object, std::initializer_list<WidgetEvent> events) {
    using Listener = XUIEventListener;
    // Indexed by the number of the WidgetEvent, so the order must match that enum and a new event
    // needs its slot here.
    static constexpr Listener::VoidDelegate Listener::*kSlots[]{&Listener::onClick, &Listener::onLongPress,
                                                                &Listener::onUp,    &Listener::onDown,
                                                                &Listener::onEnter, &Listener::onExit};
    Listener& listener = *Listener::Get(object);
    // Assignment replaces the handler in that slot, so the last widget to hook an object for an
    // event is the one that gets it.
    for (WidgetEvent event : events)
        listener.*kSlots[int(event)] = {this, [this, event](Ref<SceneObject> hit) {
                                            // Asked at the press and not while hooking, because
                                            // callbacks may be set or removed in between.
                                            if (event == WidgetEvent::LongPress && !IsHeard(event))
                                                Listener::Get(hit)->IgnoreLongPress();
                                            OnPointer(event, hit);
                                        }};
}

void XBaseComponent::HookPart(XBaseComponent& part) {
    part.InitComponent();
    for (WidgetEvent event :
         {WidgetEvent::Click, WidgetEvent::LongPress, WidgetEvent::Up, WidgetEvent::Down}) {
        // Takes the place of the part's earlier inner callback. Enter and Exit are not passed on
        // to the container.
        part.SetInnerCallback(event,
                              {this, [this, event](const XClickParam& click) { OnPartEvent(event, click); }});
        part.Hearers(event).container = this;
    }
}

void XBaseComponent::OnPointer(WidgetEvent event, const Ref<SceneObject>& object) {
    // The click is described only when there is a callback to receive it.
    if (HasCallback(event)) Raise(event, DescribeClick(object));
}

void XBaseComponent::SetUIValueInner(const Ref<Component>& part, const Value& value) {
    try {
        // A failing or missing part ends in the log, so the caller can go on to fill its other
        // parts.
        if (part) return XUIUtils::SetUIValueUnSafe(part, value);
        XLogger::LogError("<color=#FF0000>" + GetObject()->GetName() +
                          "</color>: SetUIValue Error Component Is NULL");
    } catch (...) {
        XLogger::LogError("SetUIValue Error:" + XTransformUtil::FindPath(part->GetTransform()) + "," +
                          CurrentExceptionText());
    }
}

namespace {

// The event is a template argument, so that each script name below can bind a function that takes
// no event.
template <WidgetEvent event>
void SetOuter(XBaseComponent& widget, const XBaseComponent::ClickCallback& callback) {
    widget.SetCallback(event, callback);
}
template <WidgetEvent event>
void SetInner(XBaseComponent& widget, const XBaseComponent::ClickCallback& callback) {
    widget.SetInnerCallback(event, callback);
}
template <WidgetEvent event>
bool HasHearer(XBaseComponent& widget) {
    return widget.HasCallback(event);
}
template <WidgetEvent event>
void Tell(XBaseComponent& widget, const XClickParam& param) {
    widget.Raise(event, param);
}
// Click has its own form because Raise looks at the sound flag for clicks alone; false still runs
// the callbacks.
void TellClick(XBaseComponent& widget, const XClickParam& param, bool callEvent) {
    widget.Raise(WidgetEvent::Click, param, callEvent);
}

}  // namespace

// Enter and Exit offer just the outer setter. The inner setters, queries and calls cover the four
// events that HookPart forwards.
HALCYON_DESCRIBE(XBaseComponent) {
    type.Extension("SetClickCallback", &SetOuter<WidgetEvent::Click>)
        .Extension("SetLongPressCallback", &SetOuter<WidgetEvent::LongPress>)
        .Extension("SetClickUpCallback", &SetOuter<WidgetEvent::Up>)
        .Extension("SetClickDownCallback", &SetOuter<WidgetEvent::Down>)
        .Extension("SetEnterCallback", &SetOuter<WidgetEvent::Enter>)
        .Extension("SetExitCallback", &SetOuter<WidgetEvent::Exit>)
        .Extension("Inner_SetClickCallback", &SetInner<WidgetEvent::Click>)
        .Extension("Inner_SetLongPressCallback", &SetInner<WidgetEvent::LongPress>)
        .Extension("Inner_SetClickUpCallback", &SetInner<WidgetEvent::Up>)
        .Extension("Inner_SetClickDownCallback", &SetInner<WidgetEvent::Down>)
        .Property("hasClickCallback", &HasHearer<WidgetEvent::Click>)
        .Property("hasLongPressClickCallback", &HasHearer<WidgetEvent::LongPress>)
        .Property("hasClickUpCallback", &HasHearer<WidgetEvent::Up>)
        .Property("hasClickDownCallback", &HasHearer<WidgetEvent::Down>)
        .Extension("callClickCallback", &TellClick)
        .Extension("callLongPressClickCallback", &Tell<WidgetEvent::LongPress>)
        .Extension("callClickUpCallback", &Tell<WidgetEvent::Up>)
        .Extension("callClickDownCallback", &Tell<WidgetEvent::Down>)
        .Method("CallEventOnClick", &XBaseComponent::CallEventOnClick)
        .Method("InitComponent", &XBaseComponent::InitComponent)
        .Method("DestroyComponent", &XBaseComponent::DestroyComponent)
        .Method("SetData", &XBaseComponent::SetData)
        .Method("GetData", &XBaseComponent::GetData)
        .Method("Refresh", &XBaseComponent::Refresh)
        .Method("Select", &XBaseComponent::Select)
        .Method("UnSelect", &XBaseComponent::UnSelect)
        .Method("getDataIndex", &XBaseComponent::GetDataIndex)
        .Method("setDataIndex", &XBaseComponent::SetDataIndex)
        .Method("SetVisible", &XBaseComponent::SetVisible)
        .Property("IsVisible", &XBaseComponent::IsVisible)
        .Method("GetGameObject", &XBaseComponent::GetObject)
        .Method("GetTransform", &XBaseComponent::GetTransform)
        .Method("GetRectTransform", &XBaseComponent::GetRectTransform);
}

}  // namespace halcyon
