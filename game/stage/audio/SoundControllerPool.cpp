/*
 * Lends out SoundController components, each on a scene object of its own under one root, and
 * makes a new one when no idle one is left. A controller given back goes to the idle list at once
 * if all its sounds are complete, else to a finishing list that TakeBackFinished goes through. The
 * flag on the controller decides whether a return counts, so a second one does nothing.
 */
#include "game/stage/audio/SoundControllerPool.h"

#include <utility>

#include "engine/scene/Transform.h"
#include "framework/extensions/FindOrCreate.h"

namespace halcyon {

Ref<Transform> SoundControllerPool::GetRoot() {
    if (!m_Root) m_Root = FindOrCreate("SoundCtrlRoot");
    return m_Root->GetTransform();
}

Ref<SoundController> SoundControllerPool::Borrow() {
    Ref<SoundController> controller;
    // Null entries are dropped on the way. The pop also runs once a controller has been found, as
    // the loop's step comes before its test.
    for (; !controller && !m_Idle.empty(); m_Idle.pop_back())
        controller = m_Idle.back();
    if (!controller) {
        const Ref<SceneObject> object = SceneObject::New("SoundCtrl");
        object->GetTransform()->SetParent(GetRoot(), false);
        controller = object->AddComponent<SoundController>();
    }
    controller->m_IsBorrowed = true;
    controller->GetObject()->SetActive(true);
    return controller;
}

void SoundControllerPool::GiveBack(Ref<SoundController> controller) {
    if (!controller || !std::exchange(controller->m_IsBorrowed, false)) return;
    controller->StopAllLoopSound();
    if (!TakeBackIfFinished(controller)) m_Finishing.push_back(controller);
}

void SoundControllerPool::TakeBackFinished() {
    // By number: switching an object off runs hooks, which may give back more.
    for (std::size_t i = m_Finishing.size(); i-- > 0;)
        if (const Ref<SoundController> controller = m_Finishing[i];
            !controller || TakeBackIfFinished(controller))
            m_Finishing.erase(m_Finishing.begin() + std::ptrdiff_t(i));
}

bool SoundControllerPool::TakeBackIfFinished(const Ref<SoundController>& controller) {
    if (!controller->IsAllComplete()) return false;
    controller->GetObject()->SetActive(false);
    m_Idle.push_back(controller);
    return true;
}

}  // namespace halcyon
