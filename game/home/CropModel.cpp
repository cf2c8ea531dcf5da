/*
 * Puts a crop's model from the pool into the scene in place of the last one, which goes back
 * first, so a failed load leaves none.
 */
#include "game/home/CropModel.h"

#include "game/stage/avatar/Actor.h"

namespace halcyon {

void CropModel::Take(const std::string& name, int plantId, int state, Ref<Transform> parent,
                     Vector3 position) {
    GiveBack();
    const Ref<SceneObject> model = PoolManager::LoadGameObject("Home/Crops/" + name + ".prefab");
    if (!model) return;
    m_Model = PoolLease(model);
    m_Plant = model->GetOrAddComponent<Plant>();
    m_Plant->PlantId = plantId;
    m_Plant->State = state;

    const Ref<Transform> node = model->GetTransform();
    node->SetParent(parent, false);
    // After SetParent, as this place is in the world.
    node->SetPosition(position);
    node->SetLocalRotation(Actor::GetTilt());
}

}  // namespace halcyon
