/*
 * Lets templates fill the asset list, and gives scripts the getter for two fixed types.
 */
#include "ui/resource/XResourceContainer.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XResourceContainer) {
    type.Stored("m_cachedResourceList", &XResourceContainer::m_Assets)
        .Method("Get", &XResourceContainer::Get<Asset>)
        .Method("GetSprite", &XResourceContainer::Get<Sprite>);
}

}  // namespace halcyon
