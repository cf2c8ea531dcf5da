#pragma once

#include "assets/facade/SimplePools.h"

namespace halcyon {

/// What floats over many entities at once, each kind out of its own pools below its container of the HUD.
class SimplePoolManager {
    HALCYON_PLAIN(SimplePoolManager)

    // Nothing without the template.
    static Ptr<SimplePooledObject> GetTitlePooledObject(const std::string& prefabPath);
    static Ptr<SimplePooledObject> GetTitleNamePooledObject(const std::string& prefabPath);
    static Ptr<SimplePooledObject> GetCapturePetPooledObject(const std::string& prefabPath);

    static void ReleaseTitlePooldObject(const Ptr<SimplePooledObject>& object);
    static void ReleaseTitleNamePooldObject(const Ptr<SimplePooledObject>& object);
    static void ReleaseCapturePetPooldObject(const Ptr<SimplePooledObject>& object);
};

}  // namespace halcyon
