/*
 * Loads the prefab of the present language under this widget and plays animations on the skeleton
 * found in it. Refresh swaps the instance and looks the skeleton up anew; playing and stopping
 * reach the graphic that the last Refresh found, or do nothing.
 */
#include "ui/localization/XLocalizedSkel.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

void XLocalizedSkel::Refresh() {
    if (m_Instance) m_Instance->DestroyNow();  // both would be seen
    m_Instance = LangFacade::GetLanGameObject(m_Path);
    // Cleared before the early return, so that after a failed load no call reaches the skeleton of
    // the destroyed instance.
    m_Graphic = nullptr;
    if (!m_Instance) return;
    m_Instance->GetTransform()->SetParent(GetTransform(), false);
    m_Graphic = m_Instance->GetComponentInChildren<SkeletonGraphic>(true);
}

void XLocalizedSkel::PlayAnimation(std::string_view name, bool loop, Callback<void()> onCompleted) {
    if (m_Graphic) m_Graphic->GetTracks()->Play(name, loop, std::move(onCompleted));
}

void XLocalizedSkel::StopAnimation() {
    if (m_Graphic) m_Graphic->GetTracks()->SetEmptyAnimation(0, 0);
}

HALCYON_DESCRIBE(XLocalizedSkel) {
    type.Stored("m_PrefabPath", &XLocalizedSkel::m_Path)
        .Stored("m_Go", &XLocalizedSkel::m_Instance)  // so that a copy replaces the one it was copied with
        .Method("PlayAnimation", &XLocalizedSkel::PlayAnimation, nullptr)
        .Method("StopAnimation", &XLocalizedSkel::StopAnimation);
}

}  // namespace halcyon
