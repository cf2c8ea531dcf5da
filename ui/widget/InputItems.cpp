/*
 * Wraps text fields as widgets and limits how much can be typed into one. Listen ties a field's
 * events to the callbacks held by XTextInput; XInputItem keeps the fields it finds at
 * initialisation, while XMeshInputItem looks its field up on each use. CharNumTransf works apart
 * from them, as a filter on a mesh field.
 */
#include "ui/widget/InputItems.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"

namespace halcyon {

void XTextInput::Listen(const Ref<TextField>& field) {
    if (!field) return;
    // The handlers read the members when the event comes, so a callback set or replaced after
    // Listen still counts.
    field->EditEnded.Add({this, [this](std::string) { m_OnSubmit(); }});
    field->ValueChanged.Add({this, [this](std::string text) { m_OnChange(std::move(text)); }});
}

void XTextInput::SetText(std::string text) {
    // With both kinds present this reaches the mesh field alone, unlike XInputItem::SetData.
    if (const Ref<TextField> field = GetField()) field->SetText(std::move(text));
}

HALCYON_DESCRIBE(XTextInput) {
    type.Method("SetSubmitCallback", &XTextInput::SetSubmitCallback)
        .Property("text", &XTextInput::GetText, &XTextInput::SetText);
}

// ---- XInputItem ----

void XInputItem::OnInitComponent() {
    m_Plain = GetComponent<InputField>();
    m_Mesh = GetComponent<MeshInputField>();
    m_Background = GetComponent<Image>();
    Listen(m_Plain);
    Listen(m_Mesh);
}

void XInputItem::OnDestroyComponent() {
    XTextInput::OnDestroyComponent();
    m_OnSubmit = {};
    m_OnChange = {};
}

void XInputItem::SetData(const Value& text) {
    // Data may come before OnCreated, and the fields are null until initialisation.
    InitComponent();
    if (m_Plain) m_Plain->SetText(text ? text.ToText() : std::string());
    if (m_Mesh) m_Mesh->SetText(text.ToString());
}

Value XInputItem::GetData() {
    InitComponent();
    return m_Plain ? m_Plain->GetText() : std::string();
}

void XInputItem::SetEdited(bool edited) {
    if (m_Background) m_Background->SetEnabled(edited);
    for (const Ref<TextField>& field : {m_Plain, m_Mesh}) {
        // Enabling comes before Select, so that the field is switched on when it takes the focus.
        if (field) field->SetEnabled(edited);
        if (field && edited) field->Select();
    }
}

void XInputItem::SetInputInteractable(bool interactable) {
    for (const Ref<TextField>& field : {m_Plain, m_Mesh})
        if (field) field->SetInteractable(interactable);
}

HALCYON_DESCRIBE(XInputItem) {
    type.ReadOnly("inputField", &XInputItem::m_Plain)
        .Method("SetValueChangeCallBack", &XInputItem::SetValueChangeCallBack)
        .Method("StartEdit", &XInputItem::StartEdit)
        .Method("StopEdit", &XInputItem::StopEdit)
        .Method("SetInputInteractable", &XInputItem::SetInputInteractable);
}

// ---- XMeshInputItem ----

void XMeshInputItem::SetData(const Value& text) {
    InitComponent();
    SetText(text ? text.ToText() : std::string());
}

Value XMeshInputItem::GetData() {
    InitComponent();
    return GetText();
}

HALCYON_DESCRIBE(XMeshInputItem) {}

// ---- CharNumTransf ----

void CharNumTransf::OnFirstFrame() {
    if (!m_Field) m_Field = GetComponent<MeshInputField>();
    if (m_Field) m_Field->SetFilter({this, &CharNumTransf::Filter});
}

char32_t CharNumTransf::Filter(std::string text, int, char32_t character) const {
    int weight = 0;
    // The new character is weighed with the text. At a limit of 16, fifteen ASCII letters leave
    // room for "a" (16) but not for "é" (17), which is refused by answering 0.
    for (const char32_t each : Text::ToUtf32(text) + character)
        weight += each < 0x80 ? 1 : each < 0x10000 ? 2 : 4;
    return weight > m_Limit ? 0 : character;
}

HALCYON_DESCRIBE(CharNumTransf) {
    type.Setting("inputField", &CharNumTransf::m_Field).Setting("MaxLimit", &CharNumTransf::m_Limit);
}

}  // namespace halcyon
