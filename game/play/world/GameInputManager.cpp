#include "game/play/world/GameInputManager.h"

#include "engine/object/ClassBuilder.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "framework/constants/GameConsts.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/entity/EntityAPI.h"
#include "game/stage/avatar/EntityIdentifier.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {
namespace {

constexpr int kPickLayers = 1 << GameConsts::NPCLayer | 1 << GameConsts::PlayerLayer;

void Select(GameEntity* entity) {
    // AWAIT(travel): if (const auto selector = Module<SelectorModule>()) selector->SetSelectedEntity(entity);
}

void Pick(Vector2 screenPoint) {
    const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera();
    if (!camera) return;
    const Ray ray = camera->ScreenPointToRay(screenPoint);
    const auto hit =
        Physics::Raycast(ray.origin, ray.direction, camera->GetFar() - camera->GetNear(), kPickLayers);
    if (!hit) return Select(nullptr);

    const Ref<EntityIdentifier> tag = hit->collider->GetComponentInParent<EntityIdentifier>();
    const Ptr<GameEntity> entity = tag ? EntityAPI::GetEntity(tag->EntityId) : nullptr;
    if (!entity) return;
    if (entity->GetEntityType() == GameEntityType::DynamicEntity)
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Select_Dynamic_Entity, entity);
    else
        Select(entity.Get());
}

}  // namespace

void GameInputManager::Init() {
    Gestures::Get()->Tapped.Add({this, &GameInputManager::OnTap});
    Gestures::Get()->Swiped.Add({this, &GameInputManager::OnSwipe});
}

void GameInputManager::OnDestroy() {
    Gestures::Get()->Tapped.Remove({this, &GameInputManager::OnTap});
    Gestures::Get()->Swiped.Remove({this, &GameInputManager::OnSwipe});
}

void GameInputManager::OnTap(Gesture tap) {
    Pick(tap.position);
    m_OnSimpleTap(tap);
}

HALCYON_DESCRIBE(GameInputManager) {
    DescribeSingleton(type)
        .Method("AddSimpleTapListener", &GameInputManager::AddSimpleTapListener)
        .Method("RemoveSimpleTapListener", &GameInputManager::RemoveSimpleTapListener)
        .Property("EventOnSwipe", &GameInputManager::EventOnSwipe)
        .Property("ForbidOperation", &GameInputManager::ForbidOperation);
}

}  // namespace halcyon
