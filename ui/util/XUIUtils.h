#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "framework/data/XUIValue.h"

namespace halcyon {

/// Writes data into UI elements, each in the way of its kind.
class XUIUtils {
    HALCYON_PLAIN(XUIUtils)

    /// A widget takes the value as its data, a text shows it, a slider and an image move or change to it; a
    /// colour is the element's colour. An XUIValue switches the element's state instead. Other elements are
    /// only shown.
    static void SetUIValueUnSafe(const Ref<Component>& element, const Value& value);
    /// The same; what goes wrong is logged.
    static void SetUIValue(const Ref<Component>& element, const Value& value);
    static void SetUIState(const Ref<Component>& element, const Value& state);

    static const Ptr<Material>& GetGrayMaterial();  ///< for what cannot be used now
};

}  // namespace halcyon
