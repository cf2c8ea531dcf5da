#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Later layers lie above earlier ones. The number is also the place of the layer's container.
HALCYON_ID_CLASS(UILayer, Bottom = 0, PopUp = 1, Top = 2, Effect = 3, Alert = 4, Guide = 5)

/// A window of type `other` floats: it stays when all others are closed, is not gone back to, and lets the
/// world have its touches.
HALCYON_ID_CLASS(UIType, none = 1, fullScreen = 2, popUP = 3, other = 4)

/// What a window decides about itself before it is first shown.
class XUIConfig final : public Counted {
    HALCYON_CLASS(XUIConfig, Counted)
public:
    int uiLayer = UILayer::PopUp;
    int uiType = UIType::none;
    float cacheTime = 120;  ///< seconds that the closed window is kept for; above 999999 for ever
};

}  // namespace halcyon
