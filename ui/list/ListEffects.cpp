#include "engine/core/Numbers.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/Tween.h"
#include "engine/tween/Tweens.h"
#include "ui/list/ListTweens.h"
#include "ui/list/XList.h"
#include "ui/list/XRingCell.h"
#include "ui/widget/XToggleUIGroup.h"

namespace halcyon {

/// Slides the check mark from the toggle that was selected to the one that is.
class XListEffect1 final : public XListTween {
    HALCYON_CLASS(XListEffect1, XListTween)
public:
    void OnSelectNewToggle(XToggleUIGroup& to, XToggleUIGroup& from) override;

private:
    void PlaceMark(float share);
    void FinishSlide();

    Ptr<Tween> m_Slide;
    Ref<XToggleUIGroup> m_Toggle;    // whose mark slides
    Vector3 m_MarkStart, m_MarkEnd;  // in the toggle, which may move meanwhile
    int m_SiblingIndex = 0;
};

/// Slides the items of the XList beside it into a row, in place of its layout group.
class XListEffect2 final : public XListTween {
    HALCYON_CLASS(XListEffect2, XListTween)
public:
    /// A number: the items from that one on move up by a slot. Nothing: all come from behind the row.
    void StartTween(const Value& data) override;

protected:
    void OnCreated() override;

private:
    float m_CellWidth = 145;
};

/// Bends the cells of a horizontal ring list onto an arc.
class XRingListEffect1 final : public XRingListTween {
    HALCYON_CLASS(XRingListEffect1, XRingListTween)
public:
    void StartTween(const Value& data) override;  ///< the cells come from the arc's end
    void OnInit(Ref<RectTransform> viewport, Ref<RectTransform> content) override { m_Content = content; }
    void OnMove() override { Arrange(); }
    void OnItemChange(const std::vector<Ref<XRingCell>>& visible) override;

private:
    void Enter(float share);
    void Arrange();

    int m_CenterX = 384;  // in the viewport; also half of the arc's width
    Vector2 m_Start{0, -40}, m_Center{384, 0}, m_End{620, -40};
    Ref<RectTransform> m_Content;
    std::vector<Ref<XRingCell>> m_Cells;
    float m_Entered = 1;  // how much of the way from the arc's end the cells have come in
    Ptr<Tween> m_Entry;
};

namespace {

void EnableLayoutBeside(const Component& effect, bool enabled) {
    if (const Ref<LayoutGroup> group = effect.GetComponent<LayoutGroup>()) group->SetEnabled(enabled);
}

void Slide(RectTransform* rect, Vector2 from, Vector2 to, float seconds) {
    if (!rect) return;
    rect->SetAnchoredPosition(from);
    Tweens::MoveAnchored(rect, to, seconds)->SetEase(Ease::Linear);
}

RectTransform* RectOfShown(const Ref<XRingCell>& cell) {
    return cell && cell->GetIndex() >= 0 ? cell->GetRectTransform() : nullptr;
}

}  // namespace

// ---- XListEffect1 ----

void XListEffect1::OnSelectNewToggle(XToggleUIGroup& to, XToggleUIGroup& from) {
    constexpr float kSpeed = 700, kLongest = 0.3f;
    if (m_Slide) FinishSlide();
    if (!to.GetCheckMark() || !from.GetCheckMark() || !to.GetRectTransform() || !from.GetRectTransform())
        return;
    const Vector2 way =
        to.GetRectTransform()->GetAnchoredPosition() - from.GetRectTransform()->GetAnchoredPosition();
    const Ref<Transform> mark = to.GetCheckMark()->GetTransform();
    m_Toggle = &to;
    m_SiblingIndex = to.GetTransform()->GetSiblingIndex();
    m_MarkEnd = mark->GetLocalPosition();
    mark->SetPosition(from.GetCheckMark()->GetTransform()->GetPosition());
    m_MarkStart = mark->GetLocalPosition();

    // The mark passes beneath the other toggles, which must not move for that.
    EnableLayoutBeside(*this, false);
    to.GetTransform()->SetAsFirstSibling();
    m_Slide =
        Tweens::Float(0, 1, std::min(way.Length() / kSpeed, kLongest), {this, &XListEffect1::PlaceMark});
    m_Slide->SetEase(Ease::Linear)->OnComplete({this, &XListEffect1::FinishSlide});
}

void XListEffect1::PlaceMark(float share) {
    if (m_Toggle && m_Toggle->GetCheckMark())
        m_Toggle->GetCheckMark()->GetTransform()->SetLocalPosition(Lerp(m_MarkStart, m_MarkEnd, share));
}

void XListEffect1::FinishSlide() {
    if (const Ptr<Tween> slide = std::exchange(m_Slide, nullptr)) slide->Kill();
    PlaceMark(1);
    if (m_Toggle) m_Toggle->GetTransform()->SetSiblingIndex(m_SiblingIndex);
    EnableLayoutBeside(*this, true);  // also when the toggle has gone meanwhile
}

HALCYON_DESCRIBE(XListEffect1) {}

// ---- XListEffect2 ----

void XListEffect2::OnCreated() {
    EnableLayoutBeside(*this, false);
}

void XListEffect2::StartTween(const Value& data) {
    const Ref<XList> list = GetComponent<XList>();
    if (!list || (data && !data.IsNumber())) return;
    const auto slot = [this](int index) { return Vector2{m_CellWidth * float(index), 0}; };
    const int first = data ? std::max(ClampToInt(std::nearbyint(data.ToDouble())), 0) : 0;
    for (int i = first; i < list->GetSize(); ++i) {
        const Ref<XBaseComponent> item = list->GetItemAt(i);
        if (!item) continue;
        if (data)
            Slide(item->GetRectTransform(), slot(i + 1), slot(i) + Vector2{1, 0}, 0.2f);
        else
            Slide(item->GetRectTransform(), slot(list->GetSize()), slot(i), 0.3f);
    }
}

HALCYON_DESCRIBE(XListEffect2) {
    type.Setting("mCellWidth", &XListEffect2::m_CellWidth);
}

// ---- XRingListEffect1 ----

void XRingListEffect1::StartTween(const Value&) {
    constexpr float kSeconds = 0.5f;
    if (m_Entry) m_Entry->Kill();
    m_Entry = Tweens::Float(0, 1, kSeconds, {this, &XRingListEffect1::Enter});
    m_Entry->SetEase(Ease::Linear);
    Enter(0);
}

/// The list may move meanwhile, and other cells come.
void XRingListEffect1::Enter(float share) {
    m_Entered = share;
    Arrange();
}

void XRingListEffect1::OnItemChange(const std::vector<Ref<XRingCell>>& visible) {
    m_Cells = visible;
    Arrange();
}

void XRingListEffect1::Arrange() {
    if (!m_Content || m_CenterX == 0) return;
    const float scrolled = m_Content->GetAnchoredPosition().x, half = float(m_CenterX);
    for (std::size_t i = 0; i < m_Cells.size(); ++i) {
        RectTransform* rect = RectOfShown(m_Cells[i]);
        if (!rect) continue;
        const float x = m_Cells[i]->GetPlace().x + scrolled, away = std::abs(x - half) / half;
        const bool isLeft = x < m_Center.x;
        const Vector2 own = isLeft ? Lerp(m_Start, m_Center, 1 - away) : Lerp(m_Center, m_End, away);
        const Vector2 place = Lerp(m_End, own, m_Entered) + m_Cells[i]->GetShift();
        rect->SetSiblingIndex(isLeft ? int(i) : 0);  // nearer to the middle is nearer to the player
        rect->SetAnchoredPosition({place.x - scrolled, place.y});
    }
}

HALCYON_DESCRIBE(XRingListEffect1) {
    type.Setting("CenterX", &XRingListEffect1::m_CenterX)
        .Setting("startPos", &XRingListEffect1::m_Start)
        .Setting("centerPos", &XRingListEffect1::m_Center)
        .Setting("endPos", &XRingListEffect1::m_End);
}

}  // namespace halcyon
