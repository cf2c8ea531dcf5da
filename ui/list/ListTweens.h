#pragma once

#include <vector>

#include "ui/tween/XBaseTween.h"

namespace halcyon {

class RectTransform;
class XRingCell;
class XToggleUIGroup;

// What lists tell the effects that stand beside them.

class XListTween : public XBaseTween {
    HALCYON_CLASS(XListTween, XBaseTween)
public:
    /// The selection has moved between two siblings.
    virtual void OnSelectNewToggle(XToggleUIGroup& to, XToggleUIGroup& from) {}
};

class XRingListTween : public XBaseTween {
    HALCYON_CLASS(XRingListTween, XBaseTween)
public:
    virtual void OnInit(Ref<RectTransform> viewport, Ref<RectTransform> content) {}
    virtual void OnMove() {}
    virtual void OnItemChange(const std::vector<Ref<XRingCell>>& visible) {}
};

/// Takes over a tap on the title: it calls XDropDown::SetExpand itself.
class XDropDownBaseTween : public XBaseTween {
    HALCYON_CLASS(XDropDownBaseTween, XBaseTween)
public:
    virtual void OnExpand(bool expand) {}
};

}  // namespace halcyon
