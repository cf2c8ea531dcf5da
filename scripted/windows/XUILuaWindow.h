#pragma once

#include "scripted/windows/LuaWindow.h"
#include "ui/tween/XBaseTween.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

/// A window that a script runs.
class XUILuaWindow final : public LuaWindow<XUIWindow> {
    HALCYON_CLASS(XUILuaWindow, XUIWindow)
public:
    bool IsScripted() const override { return true; }

    Ref<XBaseTween> GetXTween(int index) const { return PartList::At(m_Tweens, index); }

    // What the script offers to others. A taken name, or one that nobody has registered, is an Error.
    void RegistLuaFunction(const std::string& name, const Ptr<ScriptFunction>& function) {
        m_Script.Register(name, function);
    }
    void CallLuaFunction(const std::string& name, const Value& parameter) {
        m_Script.CallRegistered(name, parameter);
    }

protected:
    void OnSetParent() override;
    /// The script may keep the window open by answering false.
    void OnClickClose(Ref<SceneObject> clicked) override;

private:
    std::vector<Ref<XBaseTween>> m_Tweens;
};

}  // namespace halcyon
