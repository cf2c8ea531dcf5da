#include "engine/object/ClassBuilder.h"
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

/// Makes other views follow the drags on the XScrollRect of its object: a table's row and column heads.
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

void XScrollRectExtra::OnBeginDrag(PointerEvent& event) {
    ScrollView::OnBeginDrag(event);
    m_OnBegin(Ptr<PointerEvent>(&event));
}

void XScrollRectExtra::OnDrag(PointerEvent& event) {
    ScrollView::OnDrag(event);
    m_OnDrag(Ptr<PointerEvent>(&event));
}

void XScrollRectExtra::OnEndDrag(PointerEvent& event) {
    ScrollView::OnEndDrag(event);
    m_OnEnd(Ptr<PointerEvent>(&event));
}

HALCYON_DESCRIBE(XScrollRectExtra) {
    type.Method("AddBeginDrageCallBack", &XScrollRectExtra::AddBeginDrageCallBack)
        .Method("AddDrageCallBack", &XScrollRectExtra::AddDrageCallBack)
        .Method("AddEndDrageCallBack", &XScrollRectExtra::AddEndDrageCallBack);
}

void XScrollRectItem::Move2Position(float x, float y) {
    if (!m_View) m_View = GetComponent<ScrollView>();
    if (!m_View || !m_View->GetContent()) return;
    m_View->StopMovement();  // it may still coast
    m_View->GetContent()->SetAnchoredPosition({x, y});
}

HALCYON_DESCRIBE(XScrollRectItem) {
    type.Setting("mScrollRect", &XScrollRectItem::m_View)
        .Method("ResetPosition", &XScrollRectItem::ResetPosition)
        .Method("Move2Position", &XScrollRectItem::Move2Position);
}

/// The record is shared: whoever comes later sees what is written here.
template <void (XScrollRect::*Phase)(PointerEvent&)>
void XScrollRectLink::PassOn(Ptr<PointerEvent> event) {
    const Vector2 position = event->position;
    if (m_Horizontal) {
        event->position = {position.x, 0};
        (*m_Horizontal.*Phase)(*event);
    }
    if (m_Vertical) {
        event->position = {0, position.y};
        (*m_Vertical.*Phase)(*event);
    }
    if (m_Both) (*m_Both.*Phase)(*event);
}

void XScrollRectLink::OnCreated() {
    const Ref<XScrollRect> view = GetComponent<XScrollRect>();
    if (!view) return;
    m_Followed = view;
    view->onBeginDragCallback.Add({this, &XScrollRectLink::PassOn<&XScrollRect::OnBeginDragFunc>});
    view->onDragCallback.Add({this, &XScrollRectLink::PassOn<&XScrollRect::OnDragFunc>});
    view->onEndDragCallback.Add({this, &XScrollRectLink::PassOn<&XScrollRect::OnEndDragFunc>});
}

/// The view scrolls only while it has listeners, and dead ones would count.
void XScrollRectLink::OnDestroyed() {
    if (!m_Followed) return;
    m_Followed->onBeginDragCallback.Remove({this, &XScrollRectLink::PassOn<&XScrollRect::OnBeginDragFunc>});
    m_Followed->onDragCallback.Remove({this, &XScrollRectLink::PassOn<&XScrollRect::OnDragFunc>});
    m_Followed->onEndDragCallback.Remove({this, &XScrollRectLink::PassOn<&XScrollRect::OnEndDragFunc>});
}

HALCYON_DESCRIBE(XScrollRectLink) {
    type.Setting("linkScrollRect", &XScrollRectLink::m_Both)
        .Setting("horizontalLinkScrollRect", &XScrollRectLink::m_Horizontal)
        .Setting("lengthwiseLinkScrollRect", &XScrollRectLink::m_Vertical);
}

}  // namespace halcyon
