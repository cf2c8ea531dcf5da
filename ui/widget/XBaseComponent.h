#pragma once

#include <array>

#include "engine/scene/Component.h"
#include "ui/widget/XClickParam.h"

namespace halcyon {

class RectTransform;

/// What a pointer does to a widget.
enum class WidgetEvent { Click, LongPress, Up, Down, Enter, Exit, Count };

/// The base of all widgets. Its owner, a window, list or script, sets it up, gives it data and ends it.
///
/// Two hear of each event: first the widget that contains this one, then the window or script. The latter's
/// click also makes a sound.
class XBaseComponent : public Component {
    HALCYON_CLASS(XBaseComponent, Component)
public:
    // Once each. A widget whose data may come before its object is active sets itself up in SetData.
    void InitComponent();
    void DestroyComponent();

    virtual void SetData(const Value& data) {}
    virtual Value GetData() { return {}; }
    virtual void Refresh() {}
    virtual void Select() {}
    virtual void UnSelect() {}

    int GetDataIndex() const { return m_DataIndex; }  ///< of its data in the list that shows it, else -1
    void SetDataIndex(int index) { m_DataIndex = index; }

    using ClickCallback = Callback<void(const XClickParam& click)>;
    void SetCallback(WidgetEvent event, ClickCallback callback) {
        Hearers(event).outer = std::move(callback);
    }
    /// For the widget that contains this one.
    void SetInnerCallback(WidgetEvent event, ClickCallback callback) {
        Hearers(event).inner = std::move(callback);
        Hearers(event).container = nullptr;
    }
    bool HasCallback(WidgetEvent event) const { return bool(m_Hearers[int(event)]); }
    /// Whether somebody wants to know, and not only those who would pass it on.
    virtual bool IsHeard(WidgetEvent event) const;

    /// Tells those who hear of it. Who has asked for the sound of this click already says so.
    void Raise(WidgetEvent event, const XClickParam& param, bool makesSound = true);
    /// Asks the window around it for a sound.
    void CallEventOnClick(UIAudioType audioType, std::string buttonName);

    RectTransform* GetRectTransform() const;  ///< null on an object that is no UI
    bool IsVisible() const { return GetObject()->IsActiveSelf(); }
    void SetVisible(bool visible) { GetObject()->SetActive(visible); }

protected:
    virtual void OnInitComponent() {}
    virtual void OnDestroyComponent();  ///< overriding widgets call it too

    /// What pointers do to the object is from now on an event of this widget, and goes to `OnPointer`.
    void Hook(const Ref<SceneObject>& object, std::initializer_list<WidgetEvent> events);
    virtual void OnPointer(WidgetEvent event, const Ref<SceneObject>& object);
    /// Sets up a widget inside this one. Its clicks, presses and releases go to `OnPartEvent` from now on.
    void HookPart(XBaseComponent& part);
    virtual void OnPartEvent(WidgetEvent event, const XClickParam& click) { Raise(event, click); }
    /// What is told of a pointer on the object.
    virtual XClickParam DescribeClick(const Ref<SceneObject>& object) { return XClickParam(object); }

    /// Shows a value in a part of this widget. What goes wrong is logged with the part's path.
    void SetUIValueInner(const Ref<Component>& part, const Value& value);

private:
    struct Slot {
        ClickCallback inner, outer;
        Ref<XBaseComponent> container;  // that hears of it by `inner`, to pass it on
        explicit operator bool() const { return inner || outer; }
    };
    Slot& Hearers(WidgetEvent event) { return m_Hearers[int(event)]; }

    std::array<Slot, int(WidgetEvent::Count)> m_Hearers;
    int m_DataIndex = -1;
    bool m_Inited = false, m_Destroyed = false;
};

}  // namespace halcyon
