/*
 * Keeps one whole number in step with a text, a slider and the step buttons. Changes go through
 * Show, which stores the number and updates the controls without a report; Choose does the same
 * and then calls the change callback. Limits are set before a number is fitted to them, because a
 * new maximum can also move the minimum. Slider events that come from new limits are held back, so
 * that they don't pass for the player's.
 */
#include "engine/controls/Slider.h"
#include "engine/core/Numbers.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/pointer/XUIEventListener.h"
#include "ui/widget/XBaseComponent.h"
#include "ui/widget/XTextItem.h"

namespace halcyon {

/// Chooses a number with a minus and a plus button, and a slider if it has one. Reported are the player's
/// changes, `SetData`, and what a lower maximum takes away.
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
    void Limit(int maximum);
    void LimitSlider();
    void OnSlide(float value);
    void Show(int number);
    void Choose(double number);  ///< shows and reports it

    Ref<SceneObject> m_Plus, m_Minus;
    Ref<XTextItem> m_Text;
    Ref<Slider> m_Slider;
    // The number starts below the default minimum and stays 0 until something shows one. The step
    // of the two "ten" methods is m_BigStep, which stored data can set to something other than 10.
    int m_Minimum = 1, m_Maximum = 100, m_Number = 0, m_BigStep = 10;
    // While m_IsInfinite is set, m_Maximum is no bound for single steps, SetValue or
    // SetCurrentNum.
    bool m_IsInfinite = false, m_ShowsMaximum = true;
    bool m_IsLimiting = false;  // the slider reports a value that new limits have moved
    Callback<void(int)> m_OnChange;
    Callback<void()> m_OnOverMaximum;
};

void XNumInputGroup::OnCreated() {
    InitComponent();
    const auto hook = [](const Ref<SceneObject>& button, const XUIEventListener::VoidDelegate& step) {
        if (!button) return;
        XUIEventListener& listener = *XUIEventListener::Get(button);
        // A long press makes the same step as a click.
        listener.onClick = listener.onLongPress = step;
    };
    hook(m_Plus, {this, &XNumInputGroup::OnAddOneBtnClick});
    hook(m_Minus, {this, &XNumInputGroup::OnMinusOneBtnClick});
    if (!m_Slider) return;
    // Without data the number is 0 and the minimum 1, so the slider starts at 1. Only the slider
    // moves here: the number stays as it is and nothing is reported.
    if (!m_IsInfinite) m_Slider->SetValueSilently(float(std::max(m_Minimum, m_Number)));  // it may have data
    m_Slider->ValueChanged.Add({this, &XNumInputGroup::OnSlide});
}

void XNumInputGroup::OnInitComponent() {
    if (m_Text) m_Text->InitComponent();
}

void XNumInputGroup::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    m_OnChange = {};
}

void XNumInputGroup::EnableControls(bool enabled) {
    if (m_Slider) m_Slider->SetEnabled(enabled);
    // Looks for a listener without creating one, so buttons that have not been hooked yet are
    // passed over.
    for (const Ref<SceneObject>& button : {m_Plus, m_Minus})
        if (const Ref<XUIEventListener> listener =
                button ? button->GetComponent<XUIEventListener>() : nullptr)
            listener->SetEnabled(enabled);
}

// ---- Limits ----

void XNumInputGroup::SetData(const Value& maximum) {
    Limit(maximum.ToInt());
    // With a slider, a maximum of 1 gives a minimum of 0, yet the number starts at 1. A maximum of
    // 20 gives a minimum of 1 and starts there.
    Choose(m_Minimum == 0 ? 1 : m_Minimum);
}

void XNumInputGroup::SetMaxValue(int maximum) {
    Limit(maximum);
    // The minimum wins over a lower maximum. With limits of 1 and 10 and the number at 8, a new
    // maximum of 5 chooses and reports 5; a number of 3 would stay, unreported.
    const int most = std::max(m_Maximum, m_Minimum);
    if (!m_IsInfinite && m_Number > most) Choose(most);
}

void XNumInputGroup::Limit(int maximum) {
    m_Maximum = maximum;
    // Once set, this stays set through later finite maximums; SetInputLimit is what clears it.
    m_IsInfinite |= maximum == -1;
    if (!m_Slider || m_IsInfinite) return;
    m_Slider->SetEnabled(IsEnabled());
    // Replaces an earlier minimum, but only when there is a slider and a finite maximum. A maximum
    // of 1 gives the slider the range 0 to 1, where a minimum of 1 would leave it no room to move.
    m_Minimum = maximum >= 2 ? 1 : 0;
    LimitSlider();
}

void XNumInputGroup::SetValue(int number, int maximum) {
    Limit(maximum);
    // Must follow Limit, which may have changed the minimum. With limits of 1 and 5, a number of 9
    // is shown as 5 and one of 0 as 1, and neither is reported.
    number = std::max(number, m_Minimum);
    Show(m_IsInfinite ? number : std::min(number, m_Maximum));
}

void XNumInputGroup::SetInputLimit(int minimum, int maximum) {
    // Checked before anything is stored, so refused limits leave the old ones and the number
    // untouched. A negative maximum passes, whatever the minimum.
    if (maximum >= 0 && maximum < minimum) return XLogger::LogError("max value is less than min value");
    m_IsInfinite = maximum < 0;
    m_Minimum = minimum;
    m_Maximum = maximum;
    if (m_Slider && !m_IsInfinite) LimitSlider();
    Show(minimum);
}

void XNumInputGroup::LimitSlider() {
    m_IsLimiting = true;
    // The guard keeps a failure in the slider or its listeners from skipping the reset below,
    // after which OnSlide would ignore the player for good.
    XLogger::Guard([this] {
        m_Slider->SetMaximum(float(m_Maximum));
        m_Slider->SetMinimum(float(m_Minimum));
    });
    m_IsLimiting = false;
}

// ---- The number ----

void XNumInputGroup::SetCurrentNum(int number) {
    if (number >= m_Minimum && (m_IsInfinite || number <= m_Maximum)) Show(number);
}

void XNumInputGroup::OnAddOneBtnClick(Ref<SceneObject>) {
    // The sum is made in double, so that stepping up from the largest int without a maximum is
    // clamped in Choose and does not overflow. At the maximum the number stays and the other
    // callback is told.
    m_IsInfinite || m_Number < m_Maximum ? Choose(m_Number + 1.0) : OnTrySetOverMax();
}

void XNumInputGroup::OnMinusOneBtnClick(Ref<SceneObject>) {
    // Being above the minimum, the number can't be the smallest int, so plain int arithmetic is
    // enough here.
    if (m_Number > m_Minimum) Choose(m_Number - 1);
}

void XNumInputGroup::OnAddTenBtnClick(Ref<SceneObject>) {
    // The last step is cut short: from 95 with a maximum of 100 and a step of 10 it goes to 100.
    // At the maximum nothing happens, and unlike the single step it doesn't call OnTrySetOverMax.
    if (m_Number < m_Maximum) Choose(std::min<double>(double(m_Number) + m_BigStep, m_Maximum));
}

void XNumInputGroup::OnMinusTenBtnClick(Ref<SceneObject>) {
    // Cut short at the minimum: 7 less 10 is -3, which becomes 1 when the minimum is 1.
    if (m_Number > m_Minimum) Choose(std::max<double>(double(m_Number) - m_BigStep, m_Minimum));
}

void XNumInputGroup::OnSlide(float value) {
    const int number = ClampToInt(std::nearbyint(value));
    // Compares whole numbers, so a drag from 3.1 to 3.4 reports nothing while 3 is current. At 3.8
    // it chooses 4, and Show then puts the slider on exactly 4.
    if (!m_IsInfinite && !m_IsLimiting && number != m_Number) Choose(number);
}

void XNumInputGroup::Choose(double number) {
    Show(ClampToInt(number));
    // Reports the stored number after the controls show it, so a callback that asks GetCurrentNum
    // gets the same value.
    m_OnChange(m_Number);
}

void XNumInputGroup::Show(int number) {
    m_Number = number;
    if (m_Text)
        m_Text->SetData(std::to_string(number) + (m_ShowsMaximum ? "/" + std::to_string(m_Maximum) : ""));
    // Silent, because an ordinary set would come back through OnSlide.
    if (m_Slider) m_Slider->SetValueSilently(float(number));
}

HALCYON_DESCRIBE(XNumInputGroup) {
    using Self = XNumInputGroup;
    // The quoted names are separate from the members, so renaming a member must leave them as they
    // are.
    type.Stored("m_AddOneBtn", &Self::m_Plus)
        .Stored("m_MinusOneBtn", &Self::m_Minus)
        .Stored("m_NumTxt", &Self::m_Text)
        .Stored("m_NumSlider", &Self::m_Slider)
        .Stored("m_MaxNum", &Self::m_Maximum)
        .Stored("m_MinNum", &Self::m_Minimum)
        .Setting("isInfinite", &Self::m_IsInfinite)
        .Stored("m_IsShowMaxNum", &Self::m_ShowsMaximum)
        .Stored("m_BigStepNum", &Self::m_BigStep)
        .Method("SetChangeCallback", &Self::SetChangeCallback)
        .Method("SetOverMaxNumCallback", &Self::SetOverMaxNumCallback)
        .Method("SetMaxValue", &Self::SetMaxValue)
        .Method("SetValue", &Self::SetValue)
        .Method("SetCurrentNum", &Self::SetCurrentNum)
        .Method("SetInputLimit", &Self::SetInputLimit)
        .Method("SetIsShowMaxNum", &Self::SetIsShowMaxNum)
        .Method("GetCurrentNum", &Self::GetCurrentNum)
        .Method("OnAddOneBtnClick", &Self::OnAddOneBtnClick, nullptr)
        .Method("OnMinusOneBtnClick", &Self::OnMinusOneBtnClick, nullptr)
        .Method("OnAddTenBtnClick", &Self::OnAddTenBtnClick, nullptr)
        .Method("OnMinusTenBtnClick", &Self::OnMinusTenBtnClick, nullptr)
        .Method("OnTrySetOverMax", &Self::OnTrySetOverMax);
}

}  // namespace halcyon
