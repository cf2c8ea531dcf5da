#pragma once

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Tells of presses outside some rectangles, so that a pop-up closes when the player taps elsewhere. Its
/// click callback hears of them too.
class CustomCheckUIPointerArea final : public XBaseComponent {
    HALCYON_CLASS(CustomCheckUIPointerArea, XBaseComponent)
public:
    void SetOnPointOutAreaCallback(Callback<void()> callback) { m_OnPressOutside = std::move(callback); }

protected:
    void OnFrame() override;

private:
    bool IsInside(Vector2 point) const;

    std::vector<Ref<RectTransform>> m_Areas;
    Callback<void()> m_OnPressOutside;
    float m_Interval = 0.2f;  // at least between two presses that count
    double m_NextPress = 0;
};

}  // namespace halcyon
