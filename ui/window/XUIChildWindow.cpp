/*
 * Ties a child window to the list and cache of the window that owns it, and tells listeners of its
 * opening and closing. Without an owner it is neither listed nor cached.
 */
#include "ui/window/XUIChildWindow.h"

#include "engine/object/ClassBuilder.h"
#include "framework/transform/XTransformUtil.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

void XUIChildWindow::SetOwner(XUIWindow& owner) {
    m_Owner = &owner;
    m_ParentUIName = owner.GetUiName();
}

void XUIChildWindow::OnSetParent() {
    XTransformUtil::SetParent(GetTransform(), m_Parent, true);
}

void XUIChildWindow::OnOpening() {
    if (!m_Owner) return;
    m_Owner->m_Children.Add(*this);
    XUIManager::Raise(XUIManager::ChildOpened, this);
}
void XUIChildWindow::OnClosing() {
    XUIManager::Raise(XUIManager::ChildClosed, this);
}
void XUIChildWindow::OnClosed() {
    if (!m_Owner) return;
    m_Owner->m_Children.Remove(*this);
    // Out of the list first, then kept for 120 seconds of game time; if the cache already holds
    // one of that name, this one is destroyed.
    m_Owner->m_Children.cache.AddUI(this);
}

HALCYON_DESCRIBE(XUIChildWindow) {
    type.Property("parentUIName", &XUIChildWindow::GetParentUIName, &XUIChildWindow::SetParentUIName)
        .Property("cacheTime", &XUIChildWindow::GetCacheTime, &XUIChildWindow::KeepCacheTime)
        .Method("SetParentUIName", &XUIChildWindow::SetParentUIName)
        .Method("SetParent", &XUIChildWindow::SetParent);
}

}  // namespace halcyon
