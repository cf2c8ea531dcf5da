#pragma once

#include "ui/widget/IXToggle.h"
#include "ui/widget/XUIGroup.h"

namespace halcyon {

/// A group that can be selected: it shows a check mark in place of its background then, and may grow. A click
/// on either of the two, or on a widget in the group, is a press on the toggle.
class XToggleUIGroup : public XUIGroup, public IXToggle {
    HALCYON_CLASS(XToggleUIGroup, XUIGroup)
public:
    void SetData(const Value& data) override;
    void SetSelect(bool selected) override;
    void SetSelectCallback(Callback<void(Ref<IXToggle>)> callback) override {
        m_ActionOnSelect = std::move(callback);
    }

    const Ref<SceneObject>& GetCheckMark() const { return m_CheckMark; }
    void SetBackgroudGO(Ref<SceneObject> background);
    void SetCheckMarkGO(Ref<SceneObject> checkMark);

    bool CanGrow() const;
    float GetScale() const { return m_IsSelected ? m_SelectedScale : 1; }  ///< if it can
    /// Where it stands while it has not grown.
    void SetPointXY(float x, float y);
    Vector2 GetPointXY() const { return m_Point; }
    Vector2 GetShift() const;  ///< how far it stands from there while it has grown

protected:
    void OnInitComponent() override;
    void OnPartEvent(WidgetEvent event, const XClickParam& click) override;
    virtual void OnToggleClick(Ref<SceneObject> clicked);
    bool IsMark(const Ref<SceneObject>& object) const {
        return object == m_Background || object == m_CheckMark;
    }

private:
    void HookMark(const Ref<SceneObject>& mark, std::initializer_list<WidgetEvent> events);
    void ShowMarks();
    void Grow();

    Ref<SceneObject> m_Background, m_CheckMark;
    std::vector<Ref<SceneObject>> m_WithBackground, m_WithCheckMark;
    Ref<SceneObject> m_Content;  // shown while it is selected
    float m_SelectedScale = -1;  // not above 0: it does not grow
    Callback<void(Ref<IXToggle>)> m_ActionOnSelect;
    Vector2 m_Point;
    bool m_IsSelected = false, m_HasPoint = false;
};

/// The usual cell of a ring list.
class XRingItemGroup final : public XToggleUIGroup {
    HALCYON_CLASS(XRingItemGroup, XToggleUIGroup)
};

}  // namespace halcyon
