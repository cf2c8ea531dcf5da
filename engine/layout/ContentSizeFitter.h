#pragma once

#include "engine/layout/Layout.h"

namespace halcyon {

HALCYON_ENUM(ContentFit, Keep, Minimum, Preferred)

/// Makes its rectangle as large as its text, picture or layout group asks for.
class ContentSizeFitter : public Component, public ILayoutController {
    HALCYON_CLASS(ContentSizeFitter, Component)
public:
    ContentFit GetHorizontalFit() const { return m_Horizontal; }
    void SetHorizontalFit(ContentFit fit);
    ContentFit GetVerticalFit() const { return m_Vertical; }
    void SetVerticalFit(ContentFit fit);
    Vector2 GetMost() const { return m_Most; }  ///< it grows no larger; 0: without end
    void SetMost(Vector2 size);

    void SetLayoutHorizontal() override { Fit(RectTransform::Horizontal); }
    void SetLayoutVertical() override { Fit(RectTransform::Vertical); }

    /// What a pass will make of a rectangle; nothing unless it has a fitter for that axis.
    static std::optional<float> FindSize(const RectTransform& rect, RectTransform::Axis axis);

protected:
    void OnEnabled() override { Layout::MarkForRebuild(*this); }
    void OnDisabled() override { Layout::MarkForRebuild(*this); }

private:
    void Fit(RectTransform::Axis axis);

    ContentFit m_Horizontal = ContentFit::Keep, m_Vertical = ContentFit::Keep;
    Vector2 m_Most;
};

}  // namespace halcyon
