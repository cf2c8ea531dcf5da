#pragma once

#include "engine/object/Type.h"
#include "scripted/windows/BoundScript.h"
#include "ui/widget/IXToggle.h"
#include "ui/widget/XBaseComponentGroup.h"

namespace halcyon {

/// A widget that a script runs: an object of the Lua class that the template names. Without a name the widget
/// does nothing.
///
/// The script hears of pointers on the widget's graphics and of the events of the widget groups in it, before
/// those who listen to the widget. With a check mark and a background, the widget can be selected.
class XLuaComponent final : public XBaseComponentGroup, public IXToggle {
    HALCYON_CLASS(XLuaComponent, XBaseComponentGroup)
public:
    void SetData(const Value& data) override;
    Value GetData() override { return m_Data; }
    void Refresh() override { m_Script.Call(Function::OnRefresh); }
    void Select() override { m_Script.Call(Function::OnSelect); }
    void UnSelect() override { m_Script.Call(Function::OnUnSelect); }

    void SetSelect(bool selected) override;
    void SetSelectCallback(Callback<void(Ref<IXToggle>)> callback) override {
        m_ActionOnSelect = std::move(callback);
    }

    const Ptr<ScriptTable>& GetScript() const { return m_Script.GetTable(); }
    bool IsHeard(WidgetEvent event) const override;

    // Its parts: graphics and widgets. Templates name them with their class: "Icon:Image".
    Ref<Component> GetUI(int index) const;                ///< an Error outside the list
    Ref<Component> GetUI(const std::string& name) const;  ///< a missing one is logged
    Ref<Component> TryGetUI(const std::string& name) const;
    void SetUIList(std::vector<Ref<Component>> parts) { m_Components = std::move(parts); }
    const std::vector<Ref<Component>>& GetUIList() const { return m_Components; }

    // What the script offers to others. A taken name is an Error, a missing one is logged.
    void RegistLuaFunction(const std::string& name, const Ptr<ScriptFunction>& function) {
        m_Script.Register(name, function);
    }
    void CallLuaFunction(const std::string& name, const Value& parameter);
    Value CallLuaFunctionWithRet(const std::string& name, const Value& parameter);

protected:
    struct Function {
        // The first four as WidgetEvent has them.
        HALCYON_IDS(OnClick = 0, OnLongPressClick = 1, OnClickUp = 2, OnClickDown = 3, OnInitComponent = 4,
                    OnEnableComponent = 5, OnDisableComponent = 6, OnSetData = 7, OnRefresh = 8, OnSelect = 9,
                    OnUnSelect = 10)
    };

    void OnCreated() override { InitComponent(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    void OnPointer(WidgetEvent event, const Ref<SceneObject>& object) override;
    void OnPartEvent(WidgetEvent event, const XClickParam& click) override;
    XClickParam DescribeClick(const Ref<SceneObject>& object) override;

private:
    void HookIfGraphic(const Ref<SceneObject>& object);
    void OnToggleClick(Ref<SceneObject> clicked);
    void ShowSelection();

    std::string m_LuaClassName;
    std::vector<Ref<Component>> m_Components;
    Ref<SceneObject> m_Background, m_CheckMark;  // shown while it is not selected, and while it is

    BoundScript m_Script;
    Value m_Data;
    bool m_Selected = false;
    Callback<void(Ref<IXToggle>)> m_ActionOnSelect;
};

}  // namespace halcyon
