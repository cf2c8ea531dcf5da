#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// What lies below its object shows only where the graphic on its object does.
///
/// The shape is marked with 8 in the stencil, and stays there for effects that are drawn after the canvas and
/// test for it.
class Mask : public Component {
    HALCYON_CLASS(Mask, Component)
public:
    static constexpr int kStencilValue = 8;

    bool ShowsGraphic() const { return m_ShowsGraphic; }  ///< off: the graphic gives the shape alone
    void SetShowsGraphic(bool shows);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool m_ShowsGraphic = true;
};

}  // namespace halcyon
