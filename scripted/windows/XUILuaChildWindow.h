#pragma once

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

}  // namespace halcyon
