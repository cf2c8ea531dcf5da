#include "scripted/windows/XUILuaChildWindow.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XUILuaChildWindow::OnSetParent() {
    XLogger::Guard([this] { m_Script.Call(Function::OnSetParent); });
    XUIChildWindow::OnSetParent();
}

HALCYON_DESCRIBE(XUILuaChildWindow) {
    type.Stored("componentList", &XUILuaChildWindow::m_Components)
        .Property("luatable", &XUILuaChildWindow::GetScript)
        .Method("GetUI", Overload<int>(&XUILuaChildWindow::GetUI))
        .Method("GetUI", Overload<const std::string&>(&XUILuaChildWindow::GetUI));
}

}  // namespace halcyon
