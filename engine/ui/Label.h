#pragma once

#include "engine/ui/TextGraphic.h"

namespace halcyon {

/// Plain text.
class Label : public TextGraphic {
    HALCYON_CLASS(Label, TextGraphic)
};

}  // namespace halcyon
