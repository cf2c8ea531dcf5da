#include "scripted/windows/XUILuaWindow.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XUILuaWindow::OnSetParent() {
    XLogger::Guard([this] { m_Script.Call(Function::OnSetParent, GetConfig()); });
    XUIWindow::OnSetParent();
}

void XUILuaWindow::OnClickClose(Ref<SceneObject> clicked) {
    bool closes = true;  // also when the script fails: else the player could not get out
    if (m_Script.Has(Function::OnClickClose))
        XLogger::Guard([&] { closes = m_Script.Call<bool>(Function::OnClickClose); });
    if (closes) XUIWindow::OnClickClose(clicked);
}

HALCYON_DESCRIBE(XUILuaWindow) {
    type.Setting("componentList", &XUILuaWindow::m_Components)
        .Setting("tweenList", &XUILuaWindow::m_Tweens)
        .Property("luaTable", &XUILuaWindow::GetScript)
        .Method("GetUI", Overload<int>(&XUILuaWindow::GetUI))
        .Method("GetUI", Overload<const std::string&>(&XUILuaWindow::GetUI))
        .Method("GetXTween", &XUILuaWindow::GetXTween)
        .Method("RegistLuaFunction", &XUILuaWindow::RegistLuaFunction)
        .Method("CallLuaFunction", &XUILuaWindow::CallLuaFunction, nullptr);
}

}  // namespace halcyon
