/*
 * Lends and takes back three kinds of pooled HUD objects, with separate pools below a separate
 * container for each kind. The container is a template argument, so a get and its release must
 * name the same one. A UIRoot must exist before the first call, because the container is read from
 * it.
 */
#include "ui/hud/SimplePoolManager.h"

#include "engine/object/ClassBuilder.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {
namespace {

/// The pools below one container of the present HUD, made when they are first asked for.
template <Ref<Transform> UIRoot::*container>
SimplePools& Pools() {
    // Statics of a template belong to one instance of it, so the three containers share neither
    // pools nor the remembered HUD.
    static Ptr<SimplePools>& pools = *new Ptr<SimplePools>;
    static Ref<UIRoot> hud;
    // When another UIRoot has become the instance, the next call makes new pools below its
    // container. Otherwise objects would still be created below the former HUD.
    if (!pools || hud != UIRoot::GetInstance()) {
        hud = UIRoot::GetInstance();
        // The container is read once, here; setting another on the same UIRoot later does not move
        // the pools.
        pools = Make<SimplePools>(hud->Get<container>());
    }
    return *pools;
}

}  // namespace

Ptr<SimplePooledObject> SimplePoolManager::GetTitlePooledObject(const std::string& prefabPath) {
    return Pools<&UIRoot::m_ActorTitleContainer>().GetPooledObject(prefabPath);
}
Ptr<SimplePooledObject> SimplePoolManager::GetTitleNamePooledObject(const std::string& prefabPath) {
    return Pools<&UIRoot::m_TextContainer>().GetPooledObject(prefabPath);
}
Ptr<SimplePooledObject> SimplePoolManager::GetCapturePetPooledObject(const std::string& prefabPath) {
    return Pools<&UIRoot::m_CapturePetContainer>().GetPooledObject(prefabPath);
}

void SimplePoolManager::ReleaseTitlePooldObject(const Ptr<SimplePooledObject>& object) {
    Pools<&UIRoot::m_ActorTitleContainer>().ReleasePooledObject(object);
}
void SimplePoolManager::ReleaseTitleNamePooldObject(const Ptr<SimplePooledObject>& object) {
    Pools<&UIRoot::m_TextContainer>().ReleasePooledObject(object);
}
void SimplePoolManager::ReleaseCapturePetPooldObject(const Ptr<SimplePooledObject>& object) {
    Pools<&UIRoot::m_CapturePetContainer>().ReleasePooledObject(object);
}

HALCYON_DESCRIBE(SimplePoolManager) {
    type.Method("GetTitlePooledObject", &SimplePoolManager::GetTitlePooledObject)
        .Method("GetTitleNamePooledObject", &SimplePoolManager::GetTitleNamePooledObject)
        .Method("GetCapturePetPooledObject", &SimplePoolManager::GetCapturePetPooledObject)
        .Method("ReleaseTitlePooldObject", &SimplePoolManager::ReleaseTitlePooldObject)
        .Method("ReleaseTitleNamePooldObject", &SimplePoolManager::ReleaseTitleNamePooldObject)
        .Method("ReleaseCapturePetPooldObject", &SimplePoolManager::ReleaseCapturePetPooldObject);
}

}  // namespace halcyon
