#include "framework/transform/Helper_GameObject.h"

#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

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
