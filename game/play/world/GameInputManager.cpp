/*
 * Turns gestures into selections, events and calls on the home scene. Init hooks four handlers to
 * the gesture source and OnDestroy unhooks them. A tap beside the UI goes through TapWorld to
 * Pick, which casts a ray from the game camera and acts on what it hits; after that the home scene
 * gets the tapped point. Touches and swipes are passed to the home scene, and swipes then to
 * EventOnSwipe as well.
 */
#include "game/play/world/GameInputManager.h"

#include "engine/object/ClassBuilder.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "framework/constants/GameConsts.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/IHome.h"
#include "game/play/world/SelectorModule.h"
#include "game/stage/avatar/EntityIdentifier.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {
namespace {

// One bit for each layer: were the layers 3 and 5, the mask would be 8 + 32 = 40.
constexpr int kPickLayers = 1 << GameConsts::NPCLayer | 1 << GameConsts::PlayerLayer;

void Select(GameEntity* entity) {
    if (const auto selector = Module<SelectorModule>()) selector->SetSelectedEntity(entity);
}

void Pick(Vector2 screenPoint) {
    const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera();
    if (!camera) return;
    const Ray ray = camera->ScreenPointToRay(screenPoint);
    // The ray is as long as the camera's depth range: near 0.5 and far 100 give 99.5.
    const auto hit =
        Physics::Raycast(ray.origin, ray.direction, camera->GetFar() - camera->GetNear(), kPickLayers);
    // Things on other layers neither stop the ray nor count as hits, so a tap on them clears the
    // selection too.
    if (!hit) return Select(nullptr);

    // The collider may sit on a child of the object that carries the identifier.
    const Ref<EntityIdentifier> tag = hit->collider->GetComponentInParent<EntityIdentifier>();
    // A counted handle, as OnTapped may remove the entity from the registry.
    const Ptr<GameEntity> entity = tag ? Entities().GetEntity(tag->EntityId) : nullptr;
    // A hit without a registered entity leaves the selection as it is, unlike a miss. So does an
    // entity whose OnTapped answers true.
    if (!entity || entity->OnTapped()) return;
    if (entity->GetEntityType() == GameEntityType::DynamicEntity)
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Select_Dynamic_Entity, entity);
    else
        Select(entity.Get());
}

void TapWorld(const Gesture& tap) {
    // In the home's edit mode a tap selects nobody and only reaches the terrain.
    if (!IHome::Get() || !IHome::Get()->IsEditMode()) Pick(tap.position);
    const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera();
    if (IHome* home = IHome::GetInHomeScene(); home && camera)
        home->OnClickTerrain(tap.GetWorldPoint(*camera, 0));
}

}  // namespace

void GameInputManager::Init() {
    Gestures::Get()->TouchStarted.Add({this, &GameInputManager::OnTouchStart});
    Gestures::Get()->Tapped.Add({this, &GameInputManager::OnTap});
    Gestures::Get()->Swiped.Add({this, &GameInputManager::OnSwipe});
    Gestures::Get()->TouchEnded.Add({this, &GameInputManager::OnTouchEnd});
}

void GameInputManager::OnDestroy() {
    // Each pair must match the one added in Init, or the handler stays hooked.
    Gestures::Get()->TouchStarted.Remove({this, &GameInputManager::OnTouchStart});
    Gestures::Get()->Tapped.Remove({this, &GameInputManager::OnTap});
    Gestures::Get()->Swiped.Remove({this, &GameInputManager::OnSwipe});
    Gestures::Get()->TouchEnded.Remove({this, &GameInputManager::OnTouchEnd});
}

void GameInputManager::OnTap(Gesture tap) {
    if (!tap.isOverUi) TapWorld(tap);  // one on the mask of a story only turns its page
    // Also called for taps over the UI, so a listener that minds has to check isOverUi itself.
    m_OnSimpleTap(tap);
}

void GameInputManager::OnTouchStart(Gesture touch) {
    if (IHome* home = IHome::GetInHomeScene()) home->OnTouchStart(touch);
}

void GameInputManager::OnSwipe(Gesture swipe) {
    if (IHome* home = IHome::GetInHomeScene()) home->OnSwipeTerrain(swipe);
    EventOnSwipe(swipe);
}

void GameInputManager::OnTouchEnd(Gesture touch) {
    if (IHome* home = IHome::GetInHomeScene()) home->OnTouchEnd(touch);
}

/// Where the game camera sees it, that far from the camera.
HALCYON_EXTEND(Gesture) {
    type.Extension(
        "GetWorldPoint",
        [](const Gesture& gesture, float depth) {
            // Without a camera the answer is the zero vector, which looks like any other point to
            // the caller.
            const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera();
            return camera ? gesture.GetWorldPoint(*camera, depth) : Vector3();
        },
        0.0f);
}

HALCYON_DESCRIBE(GameInputManager) {
    DescribeSingleton(type)
        .Method("AddSimpleTapListener", &GameInputManager::AddSimpleTapListener)
        .Method("RemoveSimpleTapListener", &GameInputManager::RemoveSimpleTapListener)
        .Property("EventOnSwipe", &GameInputManager::EventOnSwipe)
        .Property("ForbidOperation", &GameInputManager::ForbidOperation);
}

}  // namespace halcyon
