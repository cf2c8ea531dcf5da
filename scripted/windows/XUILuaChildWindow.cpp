#include "engine/object/ClassBuilder.h"
#include "scripted/windows/LuaWindow.h"
#include "ui/window/XUIChildWindow.h"

namespace halcyon {

/// A child window that a script runs.
class XUILuaChildWindow final : public LuaWindow<XUIChildWindow> {
    HALCYON_CLASS(XUILuaChildWindow, XUIChildWindow)
protected:
    void OnSetParent() override;
    void OnUpdateWindow() override { m_Script.Call(Function::OnUpdateWindow); }
};

void XUILuaChildWindow::OnSetParent() {
    XLogger::Guard([this] { m_Script.Call(Function::OnSetParent); });
    XUIChildWindow::OnSetParent();
}

HALCYON_DESCRIBE(XUILuaChildWindow) {
    type.Setting("componentList", &XUILuaChildWindow::m_Components)
        .Property("luatable", &XUILuaChildWindow::GetScript)
        .Method("GetUI", Overload<int>(&XUILuaChildWindow::GetUI))
        .Method("GetUI", Overload<const std::string&>(&XUILuaChildWindow::GetUI));
}

}  // namespace halcyon
