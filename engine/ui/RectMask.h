#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// What lies below its object shows only inside its rectangle. It costs less than a Mask.
class RectMask : public Component {
    HALCYON_CLASS(RectMask, Component)
protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace halcyon
