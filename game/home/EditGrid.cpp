/*
 * Loads the patch of lines at the first Show, then only switches it on and off and moves it under
 * the camera's look position. Release destroys it, and the next Show loads it anew.
 */
#include "game/home/EditGrid.h"

#include <cmath>

#include "assets/facade/ResFacade.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {
namespace {
constexpr float kWidth = 40, kDepth = 32;  // of the patch, in world units
}

void EditGrid::Show() {
    if (!m_Object) {
        m_Object = ResFacade::LoadGameObjectByPath("Home/Terrain/EditGrid_1x.prefab");
        if (!m_Object) return;
        if (const auto lines = m_Object->GetComponentInChildren<SpriteRenderer>(true)) {
            // Size and scale cancel out: 2 cells per square give 20 by 16, scaled by 2 to 40 by
            // 32.
            lines->SetSize({kWidth / m_CellsPerSquare, kDepth / m_CellsPerSquare});
            lines->GetTransform()->SetLocalScale(Vector3(1, 1, 1) * m_CellsPerSquare);
        }
    }
    FollowCamera();
    m_Object->SetActive(true);
}

void EditGrid::Hide() {
    if (m_Object) m_Object->SetActive(false);
}

void EditGrid::FollowCamera() {
    if (!m_Object) return;
    const Vector3 look = CameraManager::GetInstance()->GetCurrentLookPosition();
    // Whole units only: look.x 12.7 puts the left edge at 12 - 20 = -8 until it reaches 13.
    m_Object->GetTransform()->SetPosition(
        {std::floor(look.x) - kWidth / 2, 0, std::floor(look.z) - kDepth / 2});
}

void EditGrid::Release() {
    if (m_Object) m_Object->Destroy();
    m_Object = nullptr;
}

}  // namespace halcyon
