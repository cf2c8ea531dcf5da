#pragma once

#include "engine/tween/Tween.h"
#include "ui/list/ListTweens.h"

namespace halcyon {

/// Slides the check mark from the toggle that was selected to the one that is.
class XListEffect1 final : public XListTween {
    HALCYON_CLASS(XListEffect1, XListTween)
public:
    void OnSelectNewToggle(XToggleUIGroup& to, XToggleUIGroup& from) override;

private:
    void FinishSlide();

    Ptr<Tween> m_Slide;
    Ref<XToggleUIGroup> m_Toggle;  // whose mark slides
    Vector3 m_MarkPlace;
    int m_SiblingIndex = 0;
};

/// Slides the items of the XList beside it into a row, in place of its layout group.
class XListEffect2 final : public XListTween {
    HALCYON_CLASS(XListEffect2, XListTween)
public:
    /// With a number: the items from that one on move up by a slot. With nothing: all come from behind the
    /// row.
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
    void OnMove() override;
    void OnItemChange(const std::vector<Ref<XRingCell>>& visible) override;

private:
    void Arrange();

    int m_CenterX = 384;  // in the viewport; also half of the arc's width
    Vector2 m_Start{0, -40}, m_Center{384, 0}, m_End{620, -40};
    Ref<RectTransform> m_Content;
    std::vector<Ref<XRingCell>> m_Cells;
    Ptr<Tween> m_Entry;  // runs while the cells come in
};

}  // namespace halcyon
