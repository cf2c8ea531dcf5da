#include "scripted/windows/XLuaComponent.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Graphic.h"
#include "framework/log/XLogger.h"
#include "framework/pointer/XUIEventListener.h"
#include "ui/resource/XUIResource.h"
#include "ui/widget/PartList.h"

namespace halcyon {

constexpr std::initializer_list<WidgetEvent> kScriptEvents{WidgetEvent::Click, WidgetEvent::LongPress,
                                                           WidgetEvent::Up, WidgetEvent::Down};

// ---- Life -------------------------------------------------------------------------------------------------

void XLuaComponent::OnInitComponent() {
    if (m_LuaClassName.empty()) return;
    m_Script.Bind(XUIResource::GetInstance()->NewUIComScript(m_LuaClassName), Function::kIds);
    for (const Ref<Component>& part : std::vector(m_Components)) {
        if (part.As<Graphic>())
            HookIfGraphic(part->GetObject());
        else if (const Ref<XBaseComponentGroup> group = part.As<XBaseComponentGroup>();
                 group && group != this)
            HookPart(*group);
    }
    HookIfGraphic(GetObject());
    for (const Ref<SceneObject>& mark : {m_Background, m_CheckMark})
        if (mark) XUIEventListener::Get(mark)->onClick = {this, &XLuaComponent::OnToggleClick};
    ShowSelection();
    m_Script.Call(Function::OnInitComponent, Ref(this));
}

void XLuaComponent::HookIfGraphic(const Ref<SceneObject>& object) {
    const Ref<Graphic> graphic = object->GetComponent<Graphic>();
    if (graphic && graphic->IsHittable()) Hook(object, kScriptEvents);
}

void XLuaComponent::OnEnabled() {
    m_Script.Call(Function::OnEnableComponent, Ref(this));
}
void XLuaComponent::OnDisabled() {
    m_Script.Call(Function::OnDisableComponent, Ref(this));
}

void XLuaComponent::OnDestroyComponent() {
    XBaseComponentGroup::OnDestroyComponent();
    m_Script.DropHooks();
    PartList::DestroyWidgets(m_Components);
}

void XLuaComponent::SetData(const Value& data) {
    m_Data = data;
    InitComponent();
    m_Script.Call(Function::OnSetData, data);
}

// ---- Pointers ---------------------------------------------------------------------------------------------

XClickParam XLuaComponent::DescribeClick(const Ref<SceneObject>& object) {
    return XClickParam(object, m_Data, this);
}

bool XLuaComponent::IsHeard(WidgetEvent event) const {
    return m_Script.Has(int(event)) || XBaseComponentGroup::IsHeard(event);
}

void XLuaComponent::OnPointer(WidgetEvent event, const Ref<SceneObject>& object) {
    m_Script.Call(int(event), DescribeClick(object));
    XBaseComponentGroup::OnPointer(event, object);
}

void XLuaComponent::OnPartEvent(WidgetEvent event, const XClickParam& click) {
    const bool isForScript = m_Script.Has(int(event));
    const std::string name = click.GetActionName();  // the script may destroy the object, and this widget
    m_Script.Call(int(event), click);
    if (IsGone()) return;
    if (isForScript && event == WidgetEvent::Click) CallEventOnClick(UIAudioType::Click, name);
    Raise(event, click, !isForScript);
}

// ---- Selection --------------------------------------------------------------------------------------------

void XLuaComponent::SetSelect(bool selected) {
    InitComponent();
    if (std::exchange(m_Selected, selected) == selected) return;
    XLogger::Guard([&] { selected ? Select() : UnSelect(); });  // else it would look as before
    if (m_CheckMark) ShowSelection();                           // a background alone stays
}

void XLuaComponent::ShowSelection() {
    if (m_CheckMark) m_CheckMark->SetActive(m_Selected);
    if (m_Background) m_Background->SetActive(!m_Selected);
}

void XLuaComponent::OnToggleClick(Ref<SceneObject>) {
    if (m_ActionOnSelect) return m_ActionOnSelect(Ref<IXToggle>(this));
    SetSelect(!m_Selected);
}

// ---- Parts and functions ----------------------------------------------------------------------------------

Ref<Component> XLuaComponent::GetUI(int index) const {
    return PartList::At(m_Components, index);
}
Ref<Component> XLuaComponent::TryGetUI(const std::string& name) const {
    return PartList::Find(m_Components, name);
}
Ref<Component> XLuaComponent::GetUI(const std::string& name) const {
    if (const Ref<Component> part = TryGetUI(name)) return part;
    std::string names;
    for (const Ref<Component>& part : m_Components)
        if (part) names += part->GetObject()->GetName() + ",";
    XLogger::LogError("Get NULL UI:" + name + " names:" + names);
    return nullptr;
}

void XLuaComponent::CallLuaFunction(const std::string& name, const Value& parameter) {
    if (!m_Script.HasRegistered(name)) return XLogger::LogError("CallLuaFunction Error,No " + name);
    m_Script.CallRegistered(name, parameter);
}
Value XLuaComponent::CallLuaFunctionWithRet(const std::string& name, const Value& parameter) {
    if (m_Script.HasRegistered(name)) return m_Script.CallRegistered(name, parameter);
    XLogger::LogError("CallLuaFunctionWithRet Error,No :" + name);
    return {};
}

HALCYON_DESCRIBE(XLuaComponent) {
    type.Implements<IXToggle>()
        .Setting("luaClassName", &XLuaComponent::m_LuaClassName)
        .Stored("componentList", &XLuaComponent::m_Components)
        .Setting("backgroudGO", &XLuaComponent::m_Background)
        .Setting("checkMarkGO", &XLuaComponent::m_CheckMark)
        .Property("luaCtrl", &XLuaComponent::GetScript)
        .Method("SetSelect", &XLuaComponent::SetSelect)
        .Method("SetSelectCallback", &XLuaComponent::SetSelectCallback)
        .Method("GetUI", Overload<int>(&XLuaComponent::GetUI))
        .Method("GetUI", Overload<const std::string&>(&XLuaComponent::GetUI))
        .Method("TryGetUI", &XLuaComponent::TryGetUI)
        .Method("SetUIList", &XLuaComponent::SetUIList)
        .Method("GetUIList", &XLuaComponent::GetUIList)
        .Method("RegistLuaFunction", &XLuaComponent::RegistLuaFunction)
        .Method("CallLuaFunction", &XLuaComponent::CallLuaFunction, nullptr)
        .Method("CallLuaFunctionWithRet", &XLuaComponent::CallLuaFunctionWithRet, nullptr);
}

}  // namespace halcyon
