#pragma once

#include "engine/object/Value.h"

namespace halcyon {

/// Written into a widget in place of data, these switch its visibility, its interactivity or its gray look.
/// Each is the only one of its kind: they are told apart by identity.
class XUIValue final : public Counted {
    HALCYON_CLASS(XUIValue, Counted)
public:
    static const Ptr<XUIValue> None, DisVisible, Visible, Disable, Enable, NormalColor, Gray;
};

}  // namespace halcyon
