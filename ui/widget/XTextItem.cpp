/*
 * Shows one string in a plain label, a mesh text or both. SetData writes to both, while SetText
 * writes to the mesh text and turns to the label only without one. Reading differs in a similar
 * way: GetData asks the label first, GetText the mesh text. Set-up looks the two texts up on the
 * own object, unless they were set before.
 */
#include "ui/widget/XTextItem.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XTextItem::OnInitComponent() {
    if (!m_Text) m_Text = GetComponent<Label>();
    if (!m_TextMesh) m_TextMesh = GetComponent<MeshText>();
    if (m_Background) Hook(m_Background->GetObject(), {WidgetEvent::Click});
}
void XTextItem::OnDestroyComponent() {
    XBaseComponentGroup::OnDestroyComponent();
    m_OnResize = {};
}

void XTextItem::SetData(const Value& text) {
    // Set-up comes first, since a text not yet looked up would be skipped.
    InitComponent();
    if (m_Text) m_Text->SetText(text.ToString());
    if (m_TextMesh) m_TextMesh->SetText(text.ToString());
}
Value XTextItem::GetData() {
    return m_Text ? m_Text->GetText() : GetText();
}

std::string XTextItem::GetText() const {
    if (m_TextMesh) return m_TextMesh->GetText();
    return m_Text ? m_Text->GetText() : std::string();
}
void XTextItem::SetText(const std::string& text) {
    if (m_TextMesh)
        m_TextMesh->SetText(text);
    else if (m_Text)
        m_Text->SetText(text);
}

HALCYON_DESCRIBE(XTextItem) {
    type.Stored("m_Text", &XTextItem::m_Text)
        .Stored("m_TextMesh", &XTextItem::m_TextMesh)
        .Stored("m_BgTrans", &XTextItem::m_Background)
        .Property("text", &XTextItem::GetText, &XTextItem::SetText)
        .Property("textField", &XTextItem::GetLabel)
        .Property("lineCount", &XTextItem::GetLineCount)
        .Method("SetResizeCallback", &XTextItem::SetResizeCallback);
}

}  // namespace halcyon
