#pragma once

#include "engine/controls/ScrollView.h"
#include "ui/list/Movement.h"

namespace halcyon {

/// A scroll view that knows only one axis: that of the list on its object. It scrolls itself only while
/// somebody listens to that phase of a drag; a view that is linked to others is moved through the `...Func`
/// operations instead.
class XScrollRect : public ScrollView {
    HALCYON_CLASS(XScrollRect, ScrollView)
public:
    using Listeners = CallbackChain<Ptr<PointerEvent>>;
    Listeners onBeginDragCallback, onDragCallback, onEndDragCallback;

    void OnBeginDrag(PointerEvent& event) override {
        Handle(event, onBeginDragCallback, &XScrollRect::OnBeginDragFunc);
    }
    void OnDrag(PointerEvent& event) override { Handle(event, onDragCallback, &XScrollRect::OnDragFunc); }
    void OnEndDrag(PointerEvent& event) override {
        Handle(event, onEndDragCallback, &XScrollRect::OnEndDragFunc);
    }

    // The plain scroll view's part alone.
    void OnBeginDragFunc(PointerEvent& event) { ScrollView::OnBeginDrag(event); }
    void OnDragFunc(PointerEvent& event) { ScrollView::OnDrag(event); }
    void OnEndDragFunc(PointerEvent& event) { ScrollView::OnEndDrag(event); }

protected:
    void OnCreated() override;

private:
    void Handle(PointerEvent& event, const Listeners& listeners, void (XScrollRect::*scroll)(PointerEvent&));

    Movement m_Movement = Movement::Vertical;
};

}  // namespace halcyon
