#include "ui/window/WindowBase.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"

namespace halcyon {

void WindowBase::RunHook(void (WindowBase::*hook)()) {
    XLogger::Guard([&] { (this->*hook)(); });
}

void WindowBase::InitWindow() {
    if (std::exchange(m_IsInited, true)) return;
    m_UiName = GetObject()->GetName();
    RunHook(&WindowBase::OnSetUp);
    RunHook(&WindowBase::OnSetParent);
    RunHook(&WindowBase::OnInitWindow);
}

void WindowBase::SetParam(Value param) {
    if (m_IsDestroyed) return;
    m_Param = param;
    XLogger::Guard([&] { OnSetParam(param); });
}

void WindowBase::OpenWindow() {
    if (m_IsDestroyed) return;
    if (m_IsClosing) return CallAfterClose({this, &WindowBase::OpenWindow});
    const unsigned turn = ++m_Turn;
    m_IsOpened = true;
    GetObject()->SetActive(true);
    if (turn != m_Turn) return;
    GetTransform()->SetAsLastSibling();
    OnOpening();
    if (turn == m_Turn) RunHook(&WindowBase::OnRegistWindow);
    if (turn == m_Turn) RunHook(&WindowBase::OnOpenWindow);
    if (turn == m_Turn) OnOpened();
}

void WindowBase::UpdateWindow() {
    GetTransform()->SetAsLastSibling();
    RunHook(&WindowBase::OnUpdateWindow);
}

void WindowBase::CloseWindow() {
    if (!m_IsOpened || m_IsClosing) return;
    ++m_Turn;
    m_IsClosing = true;
    try {
        OnClosing();
        OnUnRegistWindow();
        OnCloseWindow();
    } catch (...) {
        m_AfterClose = {};
        if (!StaysOpenOnError()) FinishClose();
        m_IsClosing = false;
        throw;
    }
    FinishClose();
}

void WindowBase::FinishClose() {
    if (m_IsOpened && !IsGone()) GetObject()->SetActive(false);
    m_IsClosing = false;
    const Callback<void()> afterClose = std::exchange(m_AfterClose, {});
    if (std::exchange(m_IsOpened, false)) OnGone();  // unless a hook has destroyed it
    afterClose();
}

void WindowBase::DestroyWindow() {
    if (std::exchange(m_IsDestroyed, true)) return;
    ++m_Turn;
    if (std::exchange(m_IsOpened, false)) RunHook(&WindowBase::OnGone);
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
