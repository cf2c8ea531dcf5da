#pragma once

#include "engine/ui/Graphic.h"

namespace halcyon {

/// The backdrop of a modal window: it shows its colour and takes what misses the window.
class DModal final : public Graphic {
    HALCYON_CLASS(DModal, Graphic)
protected:
    void OnCreated() override;
};

}  // namespace halcyon
