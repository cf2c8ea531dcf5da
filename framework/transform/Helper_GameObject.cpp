#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "framework/text/OptionalText.h"
#include "framework/transform/ObjectOrComponent.h"

namespace halcyon {

class Helper_GameObject {
    HALCYON_PLAIN(Helper_GameObject)

    /// An object that has gone is logged with the text, if there is one, and reported to the callback.
    static void SafeSetActive(ObjectOrComponent object, bool active, OptionalText logText = {},
                              const Callback<void()>& onMissing = {});
};

void Helper_GameObject::SafeSetActive(ObjectOrComponent object, bool active, OptionalText logText,
                                      const Callback<void()>& onMissing) {
    if (object) return object->SetActive(active);
    if (!logText.empty()) Log::Warning(logText);
    onMissing();
}

HALCYON_DESCRIBE(Helper_GameObject) {
    type.Method("SafeSetActive", &Helper_GameObject::SafeSetActive, nullptr, nullptr);
}

}  // namespace halcyon
