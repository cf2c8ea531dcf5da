/*
 * Fills the scroll view with cells for the rows in view and reuses them as the content moves.
 * SetData binds a provider and calls ResetLayout, which parks the cells, computes m_Layout and
 * asks for a refill; ForceUpdate then runs FillView, which parks cells that have left and adds the
 * missing ones at either end. m_Visible holds the cells of consecutive items and m_First the item
 * of its first cell, so the two must change together. Scripts can run in the middle of this work,
 * so ParkAll begins a new round, and code that finds its round over gives up.
 */
#include "ui/list/XRingList.h"

#include <cmath>

#include "engine/controls/ScrollView.h"
#include "engine/script/ConvertList.h"
#include "framework/log/XLogger.h"
#include "framework/pointer/XUIEventListener.h"
#include "ui/list/ListTweens.h"

namespace halcyon {

namespace {

constexpr float kSmallestCell = 5;
constexpr int kMostNewCells = 51;  // at each end in one frame, which bounds its work after a jump

float AtLeastSmallest(float length) {
    return length > kSmallestCell ? length : kSmallestCell;
}

}  // namespace

void XRingList::OnInitComponent() {
    m_View = GetComponent<ScrollView>();
    m_Viewport = GetRectTransform();
    // Set only when both are there, so a check of m_Content also covers m_Viewport, which
    // GetViewLength reads unchecked.
    if (m_View && m_Viewport) m_Content = m_View->GetContent();
    for (const Ref<SceneObject>& hint : {m_HeadHint, m_TailHint})
        if (hint) XUIEventListener::Get(hint);  // so that a press on it is its own
    m_Cells.SetUp(*this, m_Content, m_Template);
    ShowMoreTips(false);
    m_Effect = GetComponent<XRingListTween>();
    if (m_Effect) m_Effect->OnInit(m_Viewport, m_Content);
}

void XRingList::OnDestroyComponent() {
    XSelectionList::OnDestroyComponent();
    m_SizeOf = {};
    notices = {};
    SetScrollCallback({});
    m_Cells.ReleaseSource();
}

// ---- Data ----

void XRingList::SetData(const Value& provider) {
    m_Cells.Bind(FromValue<Ptr<XUIDataList>>(provider));
    ResetLayout();
}

void XRingList::ClearData() {
    if (GetProvider()) GetProvider()->Clear();
    // With no items in the layout, hasLeft in FillView turns true for the cells still shown, so
    // the next refill parks them; OnDestory does not wait for that.
    m_Layout = {};
    m_Refill.BeginRound();
}

void XRingList::OnDestory() {
    ClearData();
    ParkAll();
}

void XRingList::UpdateItemDataAtIndex(int index, const Value& item) {
    const Ptr<XUIDataList> provider = GetProvider();
    if (index < 0 || index >= GetSize()) throw Error(ToString() + " has no item " + std::to_string(index));
    if (!provider->IsLazy()) provider->SetItemAt(index, item);
    const Ref<XBaseComponent> widget = GetItemAt(index);
    if (widget && widget->IsVisible()) widget->SetData(item);
}

void XRingList::Refresh() {
    for (int index = GetStartIndex(); index <= GetEndIndex(); ++index)
        if (const Ref<XRingCell> cell = CellAt(index)) XLogger::Guard([&] { cell->Refresh(); });
}

// ---- Layout ----

void XRingList::ResetLayout() {
    InitComponent();
    // Emptied first because LayOut has early returns, which would otherwise leave the places of
    // the old items in force.
    m_Layout = {};
    ParkAll();
    LayOut();
    SetDirty();
}

void XRingList::LayOut() {
    const Ptr<XUIDataList> provider = GetProvider();
    if (!m_Cells.GetTemplate() || GetSize() <= 0) return;
    const Vector2 size = m_Cells.GetTemplate()->GetSize();
    // Rows count downwards, so a vertical list turns the sign: firstOffset -20 starts the first
    // row at 20.
    const float first = IsVertical() ? -firstOffset : firstOffset, gap = float(m_RowGap);
    RingLayout layout{m_Movement,
                      GetSize(),
                      std::max(cellItemCount, 1),
                      AtLeastSmallest(IsVertical() ? size.x : size.y),
                      float(cellItemSpace),
                      {first, gap}};

    if (m_SizeOf) {
        const unsigned round = m_Refill.GetRound();
        const Ref<XRingCell> model = getTemplateScrollItem();
        for (int i = 0; i < layout.itemCount && model; ++i) {
            const Ref<XBaseComponent> widget = model->GetXComponent();
            const float length = m_SizeOf(widget, provider->GetItemAt(i));
            // The size function may itself rebind or reset the list. That has begun another round
            // and made a newer layout, which this one must not overwrite.
            if (round != m_Refill.GetRound()) return;
            // The first item of a row gives its length: with 3 per row, items 0, 3 and 6 count,
            // though the function is called for the others too.
            if (i % layout.itemsPerRow == 0) layout.rows.Append(AtLeastSmallest(length));
        }
        if (!model || !m_Content) return;
    } else {
        // Rounds up to whole rows: 10 items at 3 per row give 9 / 3 + 1 = 4.
        layout.rows = {first, gap, (layout.itemCount - 1) / layout.itemsPerRow + 1,
                       AtLeastSmallest(Along(size))};
    }
    m_Layout = std::move(layout);
    m_Content->SetSizeWithCurrentAnchors(IsVertical() ? RectTransform::Vertical : RectTransform::Horizontal,
                                         std::abs(m_Layout.EndOf(m_Layout.itemCount - 1)) + endOffset);
}

void XRingList::SetColumns(int count, int space) {
    if (count == cellItemCount && space == cellItemSpace) return;
    cellItemCount = count;
    cellItemSpace = space;
    ResetLayout();
    ForceUpdate();  // the layout pass comes after the frame's refill
    SetDirty();
}

void XRingList::SetArchorAndPivot() {
    InitComponent();
    RectTransform* cell = m_Cells.GetTemplate();
    if (!cell) return;
    m_Content->SetAnchorMin(IsVertical() ? Vector2{0, 1} : Vector2{0, 0});
    m_Content->SetAnchorMax(IsVertical() ? Vector2{1, 1} : Vector2{0, 1});
    m_Content->SetPivot({0, 1});
    // Moves a point to the start of the main axis and leaves the other axis alone: {0.5, 0.5}
    // becomes {0.5, 1} in a vertical list and {0, 0.5} in a horizontal one.
    const auto atStart = [this](Vector2 point) {
        return IsVertical() ? Vector2{point.x, 1} : Vector2{0, point.y};
    };
    cell->SetAnchorMin(atStart(cell->GetAnchorMin()));
    cell->SetAnchorMax(atStart(cell->GetAnchorMax()));
    cell->SetPivot(atStart(cell->GetPivot()));
}

// ---- Cells ----

Ref<XRingCell> XRingList::getTemplateScrollItem() {
    InitComponent();
    if (!m_Cells.GetTemplate()) return nullptr;
    const Ref<XRingCell> cell = m_Cells.GetTemplate()->GetOrAddComponent<XRingCell>();
    cell->InitComponent();
    return cell;
}

Ref<XRingCell> XRingList::CellAt(int index) const {
    return index >= GetStartIndex() && index <= GetEndIndex() ? m_Visible[std::size_t(index - m_First)]
                                                              : nullptr;
}

Ref<XBaseComponent> XRingList::GetItemAt(int index) {
    const Ref<XRingCell> cell = CellAt(index);
    return cell ? cell->GetXComponent() : nullptr;
}

void XRingList::ForceUpdate() {
    bool hasChanged = false;
    if (m_Content) m_Refill.Run([&] { hasChanged = FillView(); });
    if (!hasChanged) return;
    ShowSelection();
    ShowHints();
    if (m_Effect) m_Effect->OnItemChange(m_Visible);
}

bool XRingList::FillView() {
    const unsigned round = m_Refill.GetRound();
    const float from = GetScrolled(), to = from + GetViewLength();
    const auto [first, end] = m_Layout.Covering(from, to);
    bool hasChanged = false;

    // Both ends make room first, so that no cell is made while another one could serve.
    const auto hasLeft = [&, first = first](End side) {
        const int index = side == Head ? GetStartIndex() : GetEndIndex();
        if (!m_Layout.Has(index)) return true;
        return side == Head ? index < first && m_Layout.EndOf(index) < from : m_Layout.StartOf(index) > to;
    };
    for (const End side : {Head, Tail})
        for (; !m_Visible.empty() && hasLeft(side); hasChanged = true)
            Park(side);
    if (round != m_Refill.GetRound() || IsGone()) return hasChanged;

    // With no cells left m_First is free to jump, so that the tail loop starts at the first
    // covered item. With items 10 to 14 shown and a range from 8 up to but not including 17, the
    // tail adds 15 and 16, then the head adds 9 and 8.
    if (m_Visible.empty()) m_First = first;
    const auto needsMore = [&, first = first, end = end](End side) {
        return side == Head ? m_First > first : m_First + GetShowCount() < std::min(end, GetSize());
    };
    for (const End side : {Tail, Head}) {
        for (int added = 0; added < kMostNewCells && needsMore(side); ++added, hasChanged = true)
            if (!Add(side)) return true;
        if (needsMore(side)) SetDirty();
    }
    return hasChanged;
}

bool XRingList::Add(End end) {
    const unsigned round = m_Refill.GetRound();
    const Ref<XRingCell> cell = m_Cells.Take({this, &XRingList::SetUpCell});
    // Taking a cell may initialise its widget, and if the list was reset meanwhile the cell has no
    // place in it any more and goes back.
    if (!cell || round != m_Refill.GetRound()) {
        m_Cells.Park(cell, false);
        return false;
    }
    // For the head, m_First moves down as the cell goes in front, which keeps index - m_First
    // right for CellAt. Both happen before Show, so a lookup made during it finds the cell.
    const int index = end == Head ? --m_First : m_First + GetShowCount();
    m_Visible.insert(end == Head ? m_Visible.begin() : m_Visible.end(), cell);
    const RingLayout::CachePosition position = m_Layout.PositionOf(index);
    m_Cells.Show(cell, index, {position.startX, position.startY});
    return round == m_Refill.GetRound() && !IsGone();
}

void XRingList::Park(End end) {
    const auto place = end == Head ? m_Visible.begin() : m_Visible.end() - 1;
    const Ref<XRingCell> cell = *place;
    m_Visible.erase(place);
    if (end == Head) ++m_First;
    m_Cells.Park(cell, false);
}

void XRingList::ParkAll() {
    // Done before the cells go, so that a refill or layout still running further up the call stack
    // sees that its round is over.
    m_Refill.BeginRound();
    while (!m_Visible.empty())
        Park(Head);
    m_Aim = 0;
    m_Target = -1;
}

// ---- Selection and clicks ----

void XRingList::SetUpCell(XRingCell& cell) {
    cell.InitComponent();
    cell.SetSelectCallback({this, &XRingList::OnCellToggle});
    cell.SetClickCallback({this, &XRingList::OnCellClick});
}

void XRingList::OnCellToggle(Ref<XRingCell> cell) {
    if (cell->GetIndex() >= 0)
        Toggle({cell->GetIndex(), ParamOf(cell->GetData())}, cell->GetObject()->GetName());
}

void XRingList::OnCellClick(const XClickParam& click) {
    XClickParam told = click;
    if (const Ref<XRingCell> cell =
            click.actionUIGroup ? click.actionUIGroup->GetComponent<XRingCell>() : nullptr)
        told.index = cell->GetIndex();
    Raise(WidgetEvent::Click, told);
}

void XRingList::RemoveSelectIndex(int index) {
    SetListed(index, false);
    ShowSelection();
}

void XRingList::ShowSelection() {
    for (int index = GetStartIndex(); index <= GetEndIndex(); ++index) {
        const Ref<XRingCell> cell = CellAt(index);
        if (cell && m_SortsSiblings) cell->GetTransform()->SetSiblingIndex(index - m_First);
        if (cell) cell->SetSelect(IsSelected(index));
    }
    if (m_Effect) m_Effect->OnMove();  // what has grown or shrunk has moved
    // Has to come last, because the loop above has just put the siblings in item order and would
    // push the selected one back among its neighbours.
    if (const Ref<XRingCell> selected = m_SortsSiblings ? CellAt(m_SelectIndex) : nullptr)
        selected->GetTransform()->SetAsLastSibling();
}

}  // namespace halcyon
