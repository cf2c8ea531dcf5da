/*
 * Keeps one overlay and a count of open waits; the overlay is visible while the count is above
 * zero.
 */
#include "online/UI_NetBusy.h"

#include "assets/facade/ResFacade.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

void UI_NetBusy::Show() {
    // The flag is set before loading, so a prefab that fails to load is not tried again, and later
    // calls do nothing.
    if (!std::exchange(s_IsInit, true)) InitNetBusy();
    if (s_NetBusy) s_NetBusy->ShowWindow();
}

void UI_NetBusy::Hide() {
    if (s_NetBusy) s_NetBusy->HideWindow();
}

void UI_NetBusy::HideWindow() {
    // Messages also come unasked; without this check they would push the count below zero and
    // swallow the next Show.
    if (m_BusyCount > 0) SetCount(m_BusyCount - 1);
}

void UI_NetBusy::InitNetBusy() {
    const Ref<SceneObject> overlay = ResFacade::LoadGameObjectByPath("UI/Prefab/UI_NetBusy.prefab");
    if (!overlay) return;
    if (const Ref<SceneObject> root = XUIManager::GetRoot())
        overlay->GetTransform()->SetParent(root->GetTransform(), false);
    s_NetBusy = overlay->GetComponent<UI_NetBusy>();
}

void UI_NetBusy::SetCount(int count) {
    const bool wasShown = std::exchange(m_BusyCount, count) > 0;
    // Only a change between zero and more touches the scale: 0 to 1 shows, 1 to 2 does nothing.
    if (wasShown != (count > 0))
        GetTransform()->SetLocalScale(wasShown ? Vector3(0, 0, 0) : Vector3(1, 1, 1));
}

HALCYON_DESCRIBE(UI_NetBusy) {
    type.Method("Show", &UI_NetBusy::Show)
        .Method("Hide", &UI_NetBusy::Hide)
        .Method("IsShown", &UI_NetBusy::IsShown)
        .Method("ShowWindow", &UI_NetBusy::ShowWindow)
        .Method("HideWindow", &UI_NetBusy::HideWindow);
}

}  // namespace halcyon
