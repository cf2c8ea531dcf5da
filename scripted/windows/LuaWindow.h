#pragma once

#include "engine/object/Type.h"
#include "framework/log/XLogger.h"
#include "scripted/windows/BoundScript.h"
#include "ui/resource/XUIResource.h"
#include "ui/widget/PartList.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// What windows and child windows with a script have in common. Base is XUIWindow or XUIChildWindow. The
/// script belongs to the window's name; one that cannot be made is logged, and the window does without.
template <class Base>
class LuaWindow : public Base {
public:
    const Ptr<ScriptTable>& GetScript() const { return m_Script.GetTable(); }

    Ref<XBaseComponent> GetUI(int index) const { return PartList::At(m_Components, index); }
    Ref<XBaseComponent> GetUI(const std::string& name) const { return PartList::Find(m_Components, name); }

protected:
    /// As WindowBase has them; the script gets itself first.
    struct Function {
        HALCYON_IDS(InitWindow = 0, OnOpenWindow = 1, OnSetParent = 2, OnUpdateWindow = 3, RegistWindow = 4,
                    UnRegistWindow = 5, OnCloseWindow = 6, OnSetParam = 7, OnDestroyWindow = 8,
                    OnClickClose = 9)
    };

    void OnSetUp() override {
        XLogger::Guard([this] {
            m_Script.Bind(XUIResource::GetInstance()->NewUIScript(this->GetUiName()), Function::kIds);
        });
        Base::OnSetUp();
    }
    void OnInitWindow() override {
        for (const Ref<XBaseComponent>& component : std::vector(m_Components))
            if (component) component->InitComponent();
        m_Script.Call(Function::InitWindow, Ref<Base>(this));
    }
    void OnSetParam(const Value& param) override { m_Script.Call(Function::OnSetParam, param); }
    void OnRegistWindow() override { m_Script.Call(Function::RegistWindow); }
    void OnOpenWindow() override { m_Script.Call(Function::OnOpenWindow); }
    void OnUnRegistWindow() override { m_Script.Call(Function::UnRegistWindow); }
    void OnCloseWindow() override { m_Script.Call(Function::OnCloseWindow); }
    void OnDestroyWindow() override {
        XLogger::Guard([this] { m_Script.Call(Function::OnDestroyWindow); });
        for (const Ref<XBaseComponent>& component : std::vector(m_Components))
            if (component) component->DestroyComponent();
        m_Script.Drop();
    }

    BoundScript m_Script;
    std::vector<Ref<XBaseComponent>> m_Components;  // its widgets
};

}  // namespace halcyon
