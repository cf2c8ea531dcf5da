#pragma once

#include "engine/object/Type.h"

namespace halcyon {

class SceneObject;
class XBaseComponentGroup;

/// What a widget tells those who hear of a pointer on it. Each of them gets a copy of its own.
struct XClickParam {
    HALCYON_PLAIN(XClickParam)
    XClickParam() = default;
    explicit XClickParam(Ref<SceneObject> object, Value param = {}, Ref<XBaseComponentGroup> group = {})
        : actionUIGroup(group), actionGO(object), actionParam(std::move(param)) {}
    XClickParam(Ref<SceneObject> object, Value param, int index)
        : actionGO(object), actionParam(std::move(param)), index(index) {}
    explicit XClickParam(int index) : index(index) {}

    Ref<XBaseComponentGroup> actionUIGroup;  ///< the widget group that raised it, if one did
    Ref<SceneObject> actionGO;               ///< under the pointer
    Value actionParam;                       ///< the data bound to the widget
    int index = -1;                          ///< in the list; -1 outside lists

    /// Of the object, when this copy was first asked.
    const std::string& GetActionName() const;

private:
    mutable std::string m_ActionName;
};

/// What the callback of a toggle group is asked about.
struct XToggleParam {
    HALCYON_PLAIN(XToggleParam)
    int index = 0;
    Value actionParam;
};

/// The sounds that widgets ask their window for.
HALCYON_ENUM(UIAudioType, Click, Close, Toggle)

}  // namespace halcyon
