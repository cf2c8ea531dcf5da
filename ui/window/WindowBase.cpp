/*
 * Drives a window through its life by m_Life, which is read again between steps, since a hook may
 * open, close or destroy the window under it. LoadAndOpen sets up, passes the parameter, activates
 * and opens; CloseWindow and DestroyWindow lead out again. The window's own hooks run guarded, the
 * owner's unguarded.
 */
#include "ui/window/WindowBase.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void WindowBase::RunHook(void (WindowBase::*hook)()) {
    XLogger::Guard([&] { (this->*hook)(); });
}

void WindowBase::InitWindow() {
    // The flag is set before the hooks, so one that calls InitWindow again does not start them
    // over.
    if (std::exchange(m_IsInited, true)) return;
    m_UiName = GetObject()->GetName();
    RunHook(&WindowBase::OnSetUp);
    RunHook(&WindowBase::OnSetParent);
    RunHook(&WindowBase::OnInitWindow);
}

void WindowBase::SetParam(Value param) {
    if (m_Life == WindowLife::Gone) return;
    m_Param = param;
    // The hook gets the local copy, so a SetParam inside it does not change the value it is
    // reading.
    XLogger::Guard([&] { OnSetParam(param); });
}

void WindowBase::LoadAndOpen(const Value& param) {
    m_Life = WindowLife::Loading;
    InitWindow();
    SetParam(param);
    // Its widgets may ask for it as they wake.
    if (m_Life == WindowLife::Loading) GetObject()->SetActive(true);
    // Waking may already have opened or destroyed it, and then m_Life is no longer Loading.
    if (m_Life == WindowLife::Loading) OpenWindow();
}

void WindowBase::OpenWindow() {
    if (m_Life == WindowLife::Gone) return;
    if (m_Life == WindowLife::Closing) return CallAfterClose({this, &WindowBase::OpenWindow});
    if (IsUp())
        XLogger::LogError(m_UiName + " has been opened");
    else
        m_Life = WindowLife::Opening;
    const WindowLife life = m_Life;  // a step that finds another one was overtaken
    GetObject()->SetActive(true);
    if (m_Life != life) return;
    GetTransform()->SetAsLastSibling();
    OnOpening();
    if (m_Life == life) RunHook(&WindowBase::OnRegistWindow);
    // If OnRegistWindow closes the window, m_Life has gone from Opening to Closed, so OnOpenWindow
    // and OnOpened are left out.
    if (m_Life == life) RunHook(&WindowBase::OnOpenWindow);
    if (m_Life != life) return;
    m_Life = WindowLife::Open;
    OnOpened();
}

void WindowBase::UpdateWindow() {
    GetTransform()->SetAsLastSibling();
    RunHook(&WindowBase::OnUpdateWindow);
}

void WindowBase::CloseWindow() {
    // Done even when the window is closing already, so this later close cancels an opening that
    // waits.
    m_AfterClose = {};
    if (!IsUp()) return;
    m_Life = WindowLife::Closing;
    OnClosing();
    RunHook(&WindowBase::OnUnRegistWindow);
    if (m_Life == WindowLife::Closing) RunHook(&WindowBase::OnCloseWindow);
    if (m_Life == WindowLife::Closing) GetObject()->SetActive(false);
    if (m_Life == WindowLife::Closing) m_Life = WindowLife::Closed;
    const Callback<void()> afterClose = std::exchange(m_AfterClose, {});
    OnClosed();
    // Runs after OnClosed, so the owner has dealt with the closing before an OpenWindow asked for
    // by a closing hook begins.
    afterClose();
}

void WindowBase::DestroyWindow() {
    // Marked first, so a hook that destroys the window again returns here. A window destroyed
    // while open gets no OnCloseWindow.
    if (std::exchange(m_Life, WindowLife::Gone) == WindowLife::Gone) return;
    OnClosed();
    OnDestroying();
    RunHook(&WindowBase::OnUnRegistWindow);
    RunHook(&WindowBase::OnDestroyWindow);
    GetObject()->Destroy();
}

HALCYON_DESCRIBE(WindowBase) {
    type.Property("uiName", &WindowBase::GetUiName, &WindowBase::SetUiName)
        .Method("InitWindow", &WindowBase::InitWindow)
        .Method("SetParam", &WindowBase::SetParam)
        .Method("GetParam", &WindowBase::GetParam)
        .Method("OpenWindow", &WindowBase::OpenWindow)
        .Method("UpdateWindow", &WindowBase::UpdateWindow)
        .Method("CloseWindow", &WindowBase::CloseWindow)
        .Method("DestroyWindow", &WindowBase::DestroyWindow)
        .Method("TryUpdateLanguage", &WindowBase::TryUpdateLanguage);
}

}  // namespace halcyon
