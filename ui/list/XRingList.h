#pragma once

#include "engine/events/PointerEvent.h"
#include "ui/list/RingCells.h"
#include "ui/list/RingLayout.h"
#include "ui/list/RingRefill.h"
#include "ui/list/XSelectionList.h"

namespace halcyon {

class ScrollView;
class XRingListTween;

/// The content follows the finger, or a drag brings the next item to the middle, or it moves on by
/// `dragMoveItemCount` items.
HALCYON_ENUM_AS(DragEffect, "XRingList.DragEffect", Spring, OneByOne, PageByPage)

/// A list or grid of any length in the scroll view of its object, of which only the rows in view have cells.
/// Once a frame, after the scroll view has moved, it looks whether other rows have come into view.
///
/// It does not watch its provider: bind it again after items have come or gone. Its settings count from the
/// next binding or `ResetLayout` on. Cells are in XRingList.cpp, all that moves in XRingListScrolling.cpp.
class XRingList final : public XSelectionList,
                        public IScrollingList,
                        public IBeginDragHandler,
                        public IDragHandler,
                        public IEndDragHandler {
    HALCYON_CLASS(XRingList, XSelectionList)
public:
    // Data
    /// An XUIDataList or nothing; the content stays where it is.
    void SetData(const Value& provider) override;
    Value GetData() override { return GetProvider(); }
    Ptr<XUIDataList> GetProvider() const override { return m_Cells.GetProvider(); }
    int GetSize() const { return m_Cells.CountItems(); }
    void ClearData();  ///< empties the provider itself
    void OnDestory();  ///< and parks the cells at once
    void UpdateItemDataAtIndex(int index, const Value& item);
    void Refresh() override;

    // Layout
    int cellItemCount = -1;  ///< cells in a row; below 2: one
    int cellItemSpace = 0;   ///< between them
    float firstOffset = 0;   ///< where the first row starts in the content: below 0 for room at the top
    float endOffset = 0;     ///< room behind the last row
    /// The length of an item along the list. The widget is the template's, to measure with.
    using SizeFunction = Callback<float(Ref<XBaseComponent> widget, Value item)>;
    void SetContentSizeFunc(SizeFunction function) { m_SizeOf = std::move(function); }
    void ResetLayout();
    void SetColumns(int count, int space);  ///< shown at once, if they are other ones
    void SetArchorAndPivot();               ///< of content and template, as the layout needs them
    void PrintRect() { InitComponent(); }
    Movement GetMovement() const override { return m_Movement; }

    // Cells
    void ForceUpdate();
    void SetDirty() { m_Refill.Ask(); }
    int GetShowCount() const { return int(m_Visible.size()); }
    int GetStartIndex() const { return m_Visible.empty() ? 0 : m_First; }
    int GetEndIndex() const { return GetStartIndex() + GetShowCount() - 1; }
    Ref<XBaseComponent> GetItemAt(int index) override;  ///< nothing while it is out of view
    Ref<XBaseComponent> GetComponentLastItem() { return GetItemAt(GetEndIndex()); }
    Ref<XRingCell> getTemplateScrollItem();
    void RemoveSelectIndex(int index);

    // Moving
    bool MoveToIndex(int index);  ///< eased. Always true; a move to no item is dropped.
    void MoveToLast() { MoveToIndex(std::max(GetSize(), 0) - 1); }
    void OnMoveForwardAndBack(int count);
    void SkipToIndex(int index);  ///< at once; to the last item if there is no such one
    void SkipToLast() { SkipToIndex(-1); }
    void OnDragOnePage(bool forward);
    void SetScrollRectEnable(bool enabled);
    void ShowMoreTips(bool show);                       ///< behind the last item, if the list scrolls at all
    void SetScrollCallback(Callback<void()> callback);  ///< one more; nothing removes all of the scroll view

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    struct Notices {
        Callback<void(int index)> moveStart, moveComplete;
        Callback<void()> beginDrag, dragBack, valueChange;
        Callback<void()> dragToEnd, dragMore;  ///< a drag has ended at the end, or well beyond it
    };
    Notices notices;

protected:
    void OnCreated() override { InitComponent(); }
    void OnEnabled() override { SetDirty(); }  // it may have been resized meanwhile
    void OnRectChanged() override { SetDirty(); }
    void OnLateFrame() override;
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    void ShowSelection() override;

private:
    enum End { Head, Tail };

    void LayOut();
    void ParkAll();
    void Park(End end);
    bool Add(End end);  ///< false when a script has begun something else with the list meanwhile
    bool FillView();    ///< whether any cell came or went
    Ref<XRingCell> CellAt(int index) const;
    void SetUpCell(XRingCell& cell);
    void OnCellToggle(Ref<XRingCell> cell);
    void OnCellClick(const XClickParam& click);

    // Along the main axis; see RingLayout.
    bool IsVertical() const { return m_Movement == Movement::Vertical; }
    float Along(Vector2 size) const { return IsVertical() ? size.y : size.x; }
    float GetViewLength() const { return Along(m_Viewport->GetSize()); }
    float GetHiddenLength() const { return Along(m_Content->GetSize()) - GetViewLength(); }
    float GetScrolled() const;  ///< where the view starts
    void SetScrolled(float place);
    float GetPlaceFor(int index) const;

    void TurnPage(bool forward);
    void StepEasedMove();
    const Ref<SceneObject>& HintAt(End end) const { return end == Head ? m_HeadHint : m_TailHint; }
    bool IsHintHeld(End end) const;
    void ShowHints();
    void StepPressedHint();
    template <float (ScrollView::*Get)() const>
    float GetNormalized() const;
    template <void (ScrollView::*Set)(float)>
    void SetNormalized(float position);

    Movement m_Movement = Movement::Vertical;
    DragEffect m_DragEffect = DragEffect::Spring;
    int m_RowGap = 0, m_ItemsPerPage = 1;
    float m_Speed = 6;  // of an eased move: this share of what is left, a second
    Ref<SceneObject> m_Template;
    Ref<SceneObject> m_HeadHint, m_TailHint;  // there is more in that direction
    bool m_HintsScroll = false, m_SortsSiblings = false;
    float m_HintStep = 8;  // units a frame
    Ref<RectTransform> m_MoreTip;

    Ref<ScrollView> m_View;
    Ref<RectTransform> m_Viewport, m_Content;
    Ref<XRingListTween> m_Effect;
    SizeFunction m_SizeOf;
    RingLayout m_Layout;
    RingCells m_Cells;
    std::vector<Ref<XRingCell>> m_Visible;  // of consecutive items
    int m_First = 0;                        // the item of the first one
    RingRefill m_Refill;
    int m_Aim = 0;      // the item of the last move, skip or page drag
    int m_Target = -1;  // of the running eased move
};

}  // namespace halcyon
