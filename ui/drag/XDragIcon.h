#pragma once

#include "engine/events/PointerEvent.h"
#include "engine/object/Value.h"

namespace halcyon {

class Image;
class XDragContainer;
class XUIGroup;

/// A picture that can be dragged out of its container. It hands a drag that it does not use to the scroll
/// view around it.
class XDragIcon : public Component,
                  public IPointerDownHandler,
                  public IBeginDragHandler,
                  public IDragHandler,
                  public IEndDragHandler {
    HALCYON_CLASS(XDragIcon, Component)
public:
    enum Operation { Operation_None, Operation_Drag, Operation_DragParent };

    void SetComponent();  ///< finds what its template has not set
    const Ref<XDragContainer>& GetContainer() const { return m_Container; }
    Value GetSuggestParam() const;  ///< of the data of its group
    Ref<SceneObject> CopyIcon() const;

    virtual bool CanDrag() const;
    /// Asked when a drag begins.
    virtual Operation JudgeDragOperation(PointerEvent& event) { return Operation_Drag; }

    void OnPointerDown(PointerEvent&) override {}  // so that a press on it is none on what lies behind
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnDisabled() override;

    bool MayDrag() const;
    bool IsLifted() const;
    void Lift(PointerEvent& event);
    void Drop(const PointerEvent& event);  ///< nowhere, unless the player has let go

private:
    Ref<XDragContainer> m_Container;
    Ref<Image> m_Image;
    Ref<XUIGroup> m_Group;
    Ref<Component> m_DragHandler;
    bool m_FindsComponents = true;
};

/// Is dragged sideways; other drags scroll.
class XHDragIcon final : public XDragIcon {
    HALCYON_CLASS(XHDragIcon, XDragIcon)
public:
    Operation JudgeDragOperation(PointerEvent& event) override;

private:
    float m_SidewaysWeight = 1;
};

/// Is lifted by a long press; a finger that moves before that scrolls.
class XLongDragIcon final : public XDragIcon, public IPointerUpHandler {
    HALCYON_CLASS(XLongDragIcon, XDragIcon)
public:
    void SetLongPressCallBack(Callback<bool()> allows) { m_AllowsLongPress = std::move(allows); }

    bool CanDrag() const override { return m_IsLongPress && XDragIcon::CanDrag(); }
    Operation JudgeDragOperation(PointerEvent&) override {
        return m_IsLongPress ? Operation_Drag : Operation_DragParent;
    }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

private:
    void OnLongPress();

    Callback<bool()> m_AllowsLongPress;
    TimedCall m_Wait;
    bool m_IsLongPress = false;
};

}  // namespace halcyon
