#pragma once

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

class Slider;
class XTextItem;

/// Chooses a number with a minus and a plus button, and a slider if it has one. Only the player's changes and
/// `SetData` are reported.
class XNumInputGroup final : public XBaseComponent {
    HALCYON_CLASS(XNumInputGroup, XBaseComponent)
public:
    void SetChangeCallback(Callback<void(int number)> callback) { m_OnChange = std::move(callback); }
    void SetOverMaxNumCallback(Callback<void()> callback) { m_OnOverMaximum = std::move(callback); }

    void SetData(const Value& maximum) override;  ///< and starts at the minimum, but not at 0
    void SetMaxValue(int maximum);                ///< -1: there is none, until `SetInputLimit` says otherwise
    void SetValue(int number, int maximum);
    void SetInputLimit(int minimum, int maximum);  ///< and starts at the minimum. A negative maximum is none.
    void SetIsShowMaxNum(bool shows) { m_ShowsMaximum = shows; }
    int GetCurrentNum() const { return m_Number; }
    void SetCurrentNum(int number);  ///< ignored outside the limits

    void OnAddOneBtnClick(Ref<SceneObject> clicked);
    void OnMinusOneBtnClick(Ref<SceneObject> clicked);
    void OnAddTenBtnClick(Ref<SceneObject> clicked);
    void OnMinusTenBtnClick(Ref<SceneObject> clicked);
    void OnTrySetOverMax() { m_OnOverMaximum(); }

protected:
    void OnCreated() override;
    void OnEnabled() override { EnableControls(true); }
    void OnDisabled() override { EnableControls(false); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;

private:
    void EnableControls(bool enabled);
    void LimitSlider();
    void OnSlide(float value);
    void Show(int number);
    void Choose(double number);  ///< shows and reports it

    Ref<SceneObject> m_Plus, m_Minus;
    Ref<XTextItem> m_Text;
    Ref<Slider> m_Slider;
    int m_Minimum = 1, m_Maximum = 100, m_Number = 0, m_BigStep = 10;
    bool m_IsInfinite = false, m_ShowsMaximum = true;
    bool m_IsLimiting = false;  // the slider reports a value that new limits have moved
    Callback<void(int)> m_OnChange;
    Callback<void()> m_OnOverMaximum;
};

}  // namespace halcyon
