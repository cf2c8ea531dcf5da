/*
 * Publishes XRingList under fixed names: first its interfaces and settings, then its data, layout,
 * visible range, movement and callbacks. Most entries bind a member directly. The normalized
 * positions go through templates that forward to the scroll view, and the notices through a
 * template that writes one field of the list's notices. The names are plain strings that the
 * compiler does not tie to the members, so renaming a member leaves its published name as it was.
 */
#include "engine/controls/ScrollView.h"
#include "engine/object/ClassBuilder.h"
#include "ui/list/XRingList.h"

namespace halcyon {

namespace {

using Notices = XRingList::Notices;

// Makes one setter for each notice named as its argument, with the callback type taken from the
// field itself. The fields may therefore differ in signature and still share this body.
template <auto Notice>
void SetNotice(XRingList& list, const std::remove_reference_t<decltype(Notices().*Notice)>& callback) {
    // Each notice holds one callback, so a new one replaces the last.
    list.notices.*Notice = callback;
}

}  // namespace

// The getter is a template argument, so both directions share one body and each still has an
// address that can be described.
template <float (ScrollView::*Get)() const>
float XRingList::GetNormalized() const {
    // Without a scroll view the answer is 0, which a caller cannot tell from a real position of 0.
    return m_View ? (*m_View.*Get)() : 0;
}

template <void (ScrollView::*Set)(float)>
void XRingList::SetNormalized(float position) {
    // Without a scroll view the position is dropped, not kept for later.
    if (m_View) (*m_View.*Set)(position);
    // Comes after the new position is set, and also runs when there is no view.
    SetDirty();
}

HALCYON_DESCRIBE(XRingList) {
    using Self = XRingList;
    type.Order(1)  // behind its scroll view
        .Implements<IScrollingList>()
        .Implements<IBeginDragHandler>()
        .Implements<IDragHandler>()
        .Implements<IEndDragHandler>();

    // The published names often differ from the members. Two are easily confused: cellSpace fills
    // m_RowGap, while cellItemSpace is the gap that the column fitters read.
    type.Stored("mMovement", &Self::m_Movement)
        .Setting("mDragEffect", &Self::m_DragEffect)
        .Setting("cellSpace", &Self::m_RowGap)
        .Setting("cellItemCount", &Self::cellItemCount)
        .Setting("cellItemSpace", &Self::cellItemSpace)
        .Setting("dragMoveItemCount", &Self::m_ItemsPerPage)
        .Setting("firstOffset", &Self::firstOffset)
        .Setting("endOffset", &Self::endOffset)
        .Stored("mItemTemplate", &Self::m_Template)
        .Setting("mSpeed", &Self::m_Speed)
        .Setting("mPressMoveOpen", &Self::m_HintsScroll)
        .Setting("mPressMoveSpeed", &Self::m_HintStep)
        .Setting("mMinScrollIcon", &Self::m_HeadHint)
        .Setting("mMaxScrollIcon", &Self::m_TailHint)
        .Setting("mDragMoreTips", &Self::m_MoreTip)
        .Setting("mSortSiblingIndexOpen", &Self::m_SortsSiblings);

    // Size, getCount and getSize all lead to GetSize, so they cannot disagree.
    type.Property("Size", &Self::GetSize)
        .Method("getCount", &Self::GetSize)
        .Method("getSize", &Self::GetSize)
        .Method("ClearData", &Self::ClearData)
        .Method("OnDestory", &Self::OnDestory)
        .Method("UpdateItemDataAtIndex", &Self::UpdateItemDataAtIndex);

    // GetMovement is a property in spite of its name, unlike the methods after it. The spellings
    // here are what callers look up, so changing one breaks them.
    type.Property("GetMovement", &Self::GetMovement)
        .Method("SetContentSizeFunc", &Self::SetContentSizeFunc)
        .Method("ResetLayout", &Self::ResetLayout)
        .Method("SetArchorAndPivot", &Self::SetArchorAndPivot)
        .Method("PrintRect", &Self::PrintRect);

    type.Property("StartIndex", &Self::GetStartIndex)
        .Property("EndIndex", &Self::GetEndIndex)
        .Method("ForceUpdate", &Self::ForceUpdate)
        .Method("SetDirty", &Self::SetDirty)
        .Method("GetShowCount", &Self::GetShowCount)
        .Method("GetComponentLastItem", &Self::GetComponentLastItem)
        .Method("getTemplateScrollItem", &Self::getTemplateScrollItem)
        .Method("RemoveSelectIndex", &Self::RemoveSelectIndex);

    // The getter and setter of a position must name the same direction: both directions have the
    // same signatures, so a mixed pair would still compile.
    type.ReadOnly("currentShowIndex", &Self::m_Aim)
        .Property("horizontalNormalizedPosition", &Self::GetNormalized<&ScrollView::GetHorizontalPosition>,
                  &Self::SetNormalized<&ScrollView::SetHorizontalPosition>)
        .Property("verticalNormalizedPosition", &Self::GetNormalized<&ScrollView::GetVerticalPosition>,
                  &Self::SetNormalized<&ScrollView::SetVerticalPosition>)
        .Method("MoveToIndex", &Self::MoveToIndex)
        .Method("MoveToLast", &Self::MoveToLast)
        .Method("OnMoveForwardAndBack", &Self::OnMoveForwardAndBack)
        .Method("SkipToIndex", &Self::SkipToIndex)
        .Method("SkipToLast", &Self::SkipToLast)
        .Method("OnBeginDrag", &Self::OnBeginDrag)
        .Method("OnDrag", &Self::OnDrag)
        .Method("OnEndDrag", &Self::OnEndDrag)
        .Method("OnDragOnePage", &Self::OnDragOnePage)
        .Method("SetScrollRectEnable", &Self::SetScrollRectEnable)
        .Method("ShowMoreTips", &Self::ShowMoreTips);

    // SetScrollCallback is a member of the list; the others are free functions that take the list
    // as their first argument, hence Extension.
    type.Method("SetScrollCallback", &Self::SetScrollCallback)
        .Extension("SetMoveStartCallback", &SetNotice<&Notices::moveStart>)
        .Extension("SetMoveCompleteCallback", &SetNotice<&Notices::moveComplete>)
        .Extension("SetDragMoreCallback", &SetNotice<&Notices::dragMore>)
        .Extension("SetBeginDragCallback", &SetNotice<&Notices::beginDrag>)
        .Extension("SetDragToEndCallback", &SetNotice<&Notices::dragToEnd>)
        .Extension("SetDragBackCallback", &SetNotice<&Notices::dragBack>)
        .Extension("SetValueChangeCallback", &SetNotice<&Notices::valueChange>);
}

}  // namespace halcyon
