#pragma once

#include "ui/list/XScrollRect.h"
#include "ui/widget/XBaseComponentGroup.h"

namespace halcyon {

/// A scroll view that tells of each phase of a drag, after it has handled it.
class XScrollRectExtra final : public ScrollView {
    HALCYON_CLASS(XScrollRectExtra, ScrollView)
public:
    using Listener = XScrollRect::Listeners::Function;
    void AddBeginDrageCallBack(Listener listener) { m_OnBegin.Add(std::move(listener)); }
    void AddDrageCallBack(Listener listener) { m_OnDrag.Add(std::move(listener)); }
    void AddEndDrageCallBack(Listener listener) { m_OnEnd.Add(std::move(listener)); }

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    XScrollRect::Listeners m_OnBegin, m_OnDrag, m_OnEnd;
};

/// The scroll view of its object as a widget, for scripts that place its content.
class XScrollRectItem final : public XBaseComponentGroup {
    HALCYON_CLASS(XScrollRectItem, XBaseComponentGroup)
public:
    void ResetPosition() { Move2Position(0, 0); }
    void Move2Position(float x, float y);  ///< whatever the limits

private:
    Ref<ScrollView> m_View;  // that of its object unless set
};

/// Makes other views follow the drags on the XScrollRect of its object: the heads of a table's rows and
/// columns.
class XScrollRectLink final : public Component {
    HALCYON_CLASS(XScrollRectLink, Component)
protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    template <void (XScrollRect::*Phase)(PointerEvent&)>
    void PassOn(Ptr<PointerEvent> event);

    Ref<XScrollRect> m_Both, m_Horizontal, m_Vertical;
    Ref<XScrollRect> m_Followed;
};

}  // namespace halcyon
