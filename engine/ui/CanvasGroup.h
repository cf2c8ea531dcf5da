#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Fades all graphics on its object and below, and may let pointers through them.
class CanvasGroup : public Component {
    HALCYON_CLASS(CanvasGroup, Component)
public:
    float GetAlpha() const { return m_Alpha; }  ///< multiplied with that of the groups above
    void SetAlpha(float alpha) { m_Alpha = Clamp01(alpha); }
    bool BlocksHits() const { return m_BlocksHits; }  ///< off: nothing below is hit
    void SetBlocksHits(bool blocks) { m_BlocksHits = blocks; }

protected:
    void OnFieldsLoaded() override { SetAlpha(m_Alpha); }
    void OnEnabled() override;
    void OnDisabled() override;
    void BecomeNothing() override;

private:
    float m_Alpha = 1;
    bool m_BlocksHits = true;
};

}  // namespace halcyon
