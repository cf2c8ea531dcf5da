#pragma once

#include "engine/events/PointerEvent.h"
#include "engine/object/Value.h"

namespace halcyon {

class Image;
class XDragContainer;
class XUIGroup;

/// A picture that can be dragged out of its container. A drag that it does not use goes to the scroll view
/// around it, which always gets the beginning before the first step, and the end. It follows one finger at a
/// time.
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
    int GetFinger() const { return m_Pointer ? m_Pointer->pointerId : -1; }

    virtual bool CanDrag() const;
    /// Asked at the first step.
    virtual Operation JudgeDragOperation(PointerEvent& event) { return Operation_Drag; }

    void OnPointerDown(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnDisabled() override;

    bool Follows(PointerEvent& event);  ///< false for a second finger
    bool MayDrag() const;
    void Lift();  ///< at the start position; while another icon is dragged, the drag is the parent's
    void Drop();
    void PassOnBeginning(PointerEvent& event);

    Vector2 m_StartPosition;  // on the screen
    Operation m_Operation = Operation_None;

private:
    Ref<SceneObject> GetParentObject() const;

    Ref<XDragContainer> m_Container;
    Ref<Image> m_Image;
    Ref<XUIGroup> m_Group;
    Ref<Component> m_DragHandler;
    bool m_FindsComponents = true;
    Ptr<PointerEvent> m_Pointer;
    bool m_IsParentDragging = false;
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
    void OnBeginDrag(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

protected:
    void OnDisabled() override;

private:
    void OnLongPress();

    Callback<bool()> m_AllowsLongPress;
    TimedCall m_Wait;
    bool m_IsLongPress = false;
};

}  // namespace halcyon
