/*
 * Gives the installed home only while the world is in the home scene.
 */
#include "game/play/world/IHome.h"

#include "game/play/world/WorldManager.h"

namespace halcyon {

IHome* IHome::GetInHomeScene() {
    return s_Installed && WorldManager::GetInstance()->IsInHomeScene() ? s_Installed : nullptr;
}

}  // namespace halcyon
