/*
 * Gathers the rendered objects beneath its own and files them with the scanner, which then shows
 * only those near the looked-at point. That point follows the camera or the own player, frame by
 * frame, and reaches the scanner only when it has changed.
 */
#include "game/play/world/SceneGridManager.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/GameEntity.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

void SceneGridManager::OnCreated() {
    s_Instance = this;
    GetObject()->Walk([this](SceneObject& object) {
        // The id is the object's index in the list, as the size is read before the object is
        // added.
        if (GetObject() != &object && object.GetComponent<Renderer>())
            m_Objects.push_back(Make<RendererAOIEntity>(&object, m_Objects.size()));
        return true;
    });
    FileObjects();
    LookAtOwnPlayer();
}

void SceneGridManager::FileObjects() {
    for (const Ptr<RendererAOIEntity>& object : m_Objects) {
        const Layer layer = object->GetLayer();
        // The comparison serves as the level: 1, with large cells, for ground and water, and 0 for
        // everything else.
        m_Scanner->AddActor(*object, layer == Layer::Ground || layer == Layer::Water);
    }
}

void SceneGridManager::OnFrame() {
    m_IsLookAtCamera ? SetLookPosition(CameraManager::GetInstance()->GetCurrentLookPosition())
                     : LookAtOwnPlayer();
}

void SceneGridManager::LookAtOwnPlayer() {
    const auto entities = Module<EntityModule>();
    // Without a player the last position stays.
    if (const GameEntity* player = entities ? entities->GetMaster() : nullptr)
        SetLookPosition(player->GetDisplayPosition());
}

void SceneGridManager::SetLookPosition(Vector3 position) {
    if (std::exchange(m_LookPosition, position) != position) m_Scanner->SetLookPosition(position);
}

void SceneGridManager::ResetLookSize() {
    Clear();
    // A fresh cell takes its objects to be showing and ignores a call to show them, so hidden ones
    // must be switched on before they are filed again.
    for (const Ptr<RendererAOIEntity>& object : m_Objects)
        object->SetVisible(true);
    FileObjects();
    // Asks the scanner directly, because the own SetLookPosition would drop an unchanged position.
    m_Scanner->SetLookPosition(m_LookPosition);
}

HALCYON_DESCRIBE(SceneGridManager) {
    type.Setting("m_IsLookAtCamera", &SceneGridManager::m_IsLookAtCamera)
        .Method("GetInstance", &SceneGridManager::GetInstance)
        .Method("SetLookPosition", &SceneGridManager::SetLookPosition)
        .Method("SetLookSize", &SceneGridManager::SetLookSize)
        .Method("SetCameraLookSize", &SceneGridManager::SetLookSize)
        .Method("ResetLookSize", &SceneGridManager::ResetLookSize)
        .Method("Clear", &SceneGridManager::Clear);
}

/// The layers that scenery uses, for scripts.
class SceneLayer {
    HALCYON_PLAIN(SceneLayer)
};

HALCYON_DESCRIBE(SceneLayer) {
    type.Constant("Water", int(Layer::Water))
        .Constant("Ground", int(Layer::Ground))
        .Constant("Object", int(Layer::Object))
        .Constant("EffectFX", int(Layer::EffectFx))
        .Constant("NPC", int(Layer::NPC))
        .Constant("Player", int(Layer::Player));
}

}  // namespace halcyon
