/*
 * Edits one line of text with the keys, the caret and the pointer. A single reference, shared by
 * all fields, names the one being edited; selection sets it and EndEdit clears it. While a field
 * is edited, its OnFrame empties the queue of keystrokes into PressKey and TypeIn, which change
 * the text through Replace. Each change updates the graphic first, then the caret, and tells the
 * listeners last. Positions count UTF-32 characters, while the text itself is stored as UTF-8.
 */
#include "engine/controls/TextField.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/input/TextInput.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/MeshText.h"

namespace halcyon {
namespace {

// The reference is made on the heap and never freed, so no destructor runs for it when the program
// ends.
Ref<TextField>& Edited() {
    static auto& edited = *new Ref<TextField>;
    return edited;
}

// Corners 0 and 2 lie opposite each other, so their difference is the size. Without a canvas
// camera the world corners are taken as screen points.
Rect ScreenRectOf(const RectTransform& rect) {
    Ref<Canvas> canvas = Canvas::Above(rect.Owner());
    Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
    auto corners = rect.GetWorldCorners();
    if (camera)
        for (Vector3& corner : corners)
            corner = camera->WorldToScreenPoint(corner);
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

}  // namespace

bool TextField::IsAnyEdited() {
    return bool(Edited());
}
bool TextField::IsEdited() const {
    return Edited() == this;
}

void TextField::OnCreated() {
    if (!m_Graphic) m_Graphic = FindTextGraphic();
    if (!m_Graphic) return;
    TextStyle style = m_Graphic->GetStyle();
    // With markup on, a typed <b> would vanish as a tag; with wrapping on, a long text would break
    // instead of moving sideways.
    style.markup = style.wrap = false;
    m_Graphic->SetStyle(style);
    // This has to be known before ShowText, because ShowCaret does nothing without it and later
    // shifts the text relative to it.
    m_TextLeft = m_Graphic->GetRectTransform().GetAnchoredPosition().x;
    ShowText();
}

// ---- Taking and leaving the keys ----

void TextField::OnSelected() {
    // This comes before SetCaret, since the caret is shown only for the field that is edited.
    Edited() = this;
    if (RectTransform* rect = GetTransform()->AsRect()) TextInput::Open(ScreenRectOf(*rect));
    SetCaret(int(Text::ToUtf32(m_Text).size()));
}

// Leaving can arrive here twice, as by OnDeselected and OnDisabled, and the first check lets
// EditEnded sound once. The shared reference is cleared before ShowCaret, which then hides the
// caret and puts the text back, and before the notice, whose listeners find the field already
// left.
void TextField::EndEdit() {
    if (!IsEdited()) return;
    Edited() = nullptr;
    TextInput::Close();
    ShowCaret();
    EditEnded(m_Text);
}

void TextField::OnDisabled() {
    Selectable::OnDisabled();
    EndEdit();  // whoever is disabled does not hear that he is no longer selected
}

void TextField::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    // The caret goes to the pointer only if the field is being edited by the time the base class
    // has handled the press.
    if (!IsEdited() || !m_Graphic) return;
    if (auto point = EventSystem::FindLocalPoint(m_Graphic->GetRectTransform(), event.position))
        SetCaret(m_Graphic->GetLayout().GapNear(*point));
}

// ---- Editing ----

void TextField::OnFrame() {
    if (!IsEdited()) return;
    // Each belongs to the field that is edited by then: a notice may take the player on to the next one.
    while (const Ref<TextField> edited = Edited()) {
        const std::optional<Keystroke> keystroke = Input::TakeKeystroke();
        if (!keystroke) break;
        keystroke->isKey ? edited->PressKey(keystroke->text) : edited->TypeIn(keystroke->text);
    }
    // Blinking depends on the time alone, so the caret is brought up to date even in a frame
    // without keystrokes.
    ShowCaret();
}

void TextField::PressKey(const std::string& key) {
    const int count = int(Text::ToUtf32(m_Text).size());
    // With the caret at 3, this removes the character at 2 and leaves the caret at 2. At 0 there
    // is nothing before it to remove.
    if (key == "Backspace" && m_Caret > 0) Replace(m_Caret - 1, 1, {});
    if (key == "Delete" && m_Caret < count) Replace(m_Caret, 1, {});
    if (key == "Left") SetCaret(m_Caret - 1);
    if (key == "Right") SetCaret(m_Caret + 1);
    if (key == "Home") SetCaret(0);
    if (key == "End") SetCaret(count);
    const bool confirms = key == "Return" || key == "Keypad Enter";
    if (!(confirms || key == "Escape") || !Input::TakeKey(key)) return;  // or it is still held
    // Deselecting comes first so that EditEnded is heard before Confirmed. Escape leaves the field
    // too, but keeps what was typed and confirms nothing.
    Deselect();
    if (confirms) Confirmed(m_Text);
}

void TextField::TypeIn(const std::string& text) {
    for (char32_t character : Text::ToUtf32(text)) {
        // A line break is a control character (0x0A) and is dropped here, before the filter sees
        // it.
        const bool isControl = character < 0x20 || character == 0x7F;
        if (!IsEdited()) return;  // a notice has ended it
        if (!isControl && m_Filter) character = m_Filter(m_Text, m_Caret, character);
        if (!isControl && character != 0) Replace(m_Caret, 0, {&character, 1});
    }
}

// Position and count are in characters, not bytes. The caret ends up behind whatever was put in,
// and it is set before ShowText because ShowCaret reads it.
void TextField::Replace(int first, int count, std::u32string_view characters) {
    std::u32string text = Text::ToUtf32(m_Text);
    first = std::min(first, int(text.size()));  // the filter may have changed the text
    text.replace(std::size_t(first), std::size_t(count), characters);
    m_Caret = first + int(characters.size());
    m_Text = Text::FromUtf32(text);
    ShowText();
    ValueChanged(m_Text);
}

void TextField::SetText(std::string text) {
    // This also ends the recursion when a listener corrects the text: the second call with the
    // same correction changes nothing and returns.
    if (text == m_Text) return;
    m_Text = std::move(text);
    m_Caret = int(Text::ToUtf32(m_Text).size());
    ShowText();
    ValueChanged(m_Text);
}

void TextField::SetCaret(int position) {
    m_Caret = std::clamp(position, 0, int(Text::ToUtf32(m_Text).size()));
    // Restarting the blink keeps the caret visible while it is being moved.
    m_CaretShownAt = Clock::UnscaledTime();
    ShowCaret();
}

// ---- Showing ----

void TextField::ShowText() {
    if (!m_Graphic) return;
    m_Graphic->SetText(m_Text);
    m_CaretShownAt = Clock::UnscaledTime();
    ShowCaret();
}

void TextField::MakeCaret() {
    Ref<SceneObject> object = SceneObject::New("Caret", RectTransform::StaticType());
    RectTransform& rect = *object->GetTransform()->AsRect();
    // As a child of the text the caret is in its space; at a font size of 20 it is 24 high.
    rect.SetParent(m_Graphic->GetTransform(), false);
    rect.SetSizeDelta({2, m_Graphic->GetFontSize() * 1.2f});
    m_CaretGraphic = object->AddComponent<Graphic>();
    m_CaretGraphic->SetColor(m_Graphic->GetColor());
    // Otherwise the caret could catch a press that is meant for the field.
    m_CaretGraphic->SetHittable(false);
}

void TextField::ShowCaret() {
    // A field that has never been edited needs no caret object, so none is made for it.
    if (!m_Graphic || !m_TextLeft || (!IsEdited() && !m_CaretGraphic)) return;
    if (!m_CaretGraphic) MakeCaret();
    // Each second begins with half a second of caret: 1.2 s after the last move it is shown, at
    // 1.7 s it is hidden.
    const bool blinksOff = std::fmod(Clock::UnscaledTime() - m_CaretShownAt, 1) >= 0.5;
    m_CaretGraphic->SetEnabled(IsEdited() && !blinksOff);

    // A text longer than its box moves as far as the caret needs.
    RectTransform& text = m_Graphic->GetRectTransform();
    const Vector2 gap = m_Graphic->GetLayout().GapPosition(m_Caret);
    // If the box spans 0 to 80 and the caret's gap is at 130, this is 50 and the text moves 50 to
    // the left. It is 0 while the gap is inside.
    const float beyond = gap.x - std::clamp(gap.x, text.GetRect().x, text.GetRect().Right());
    // The shift is always taken from the remembered place, so it cannot add up from frame to
    // frame.
    text.SetAnchoredPosition({*m_TextLeft - (IsEdited() ? beyond : 0), text.GetAnchoredPosition().y});

    // The caret stands on the line, whatever it hangs on.
    RectTransform& caret = m_CaretGraphic->GetRectTransform();
    // The text has to have moved already, because this point moves with it.
    const Vector3 place = text.TransformPoint(gap);
    // The middle of the caret's lower edge, seen from its pivot. For a caret 30 high with a
    // central pivot it is (0, -15), so subtracting it lifts the caret by 15.
    const Vector2 foot{caret.GetRect().Center().x, caret.GetRect().y};
    caret.SetLocalPosition((caret.Parent() ? caret.Parent()->InverseTransformPoint(place) : place) - foot);
}

// OnCreated asks for this only if no graphic has been stored.
Ref<TextGraphic> InputField::FindTextGraphic() const {
    return GetComponentInChildren<Label>(true);
}
Ref<TextGraphic> MeshInputField::FindTextGraphic() const {
    return GetComponentInChildren<MeshText>(true);
}

HALCYON_DESCRIBE(TextField) {
    type.Stored("text", &TextField::m_Text)
        .Stored("label", &TextField::m_Graphic)
        .Stored("caret", &TextField::m_CaretGraphic)
        .Property("text", &TextField::GetText, &TextField::SetText)
        .Method("SetFilter", &TextField::SetFilter)
        .Property("ValueChanged", &TextField::ValueChanged)
        .Property("EditEnded", &TextField::EditEnded)
        .Property("Confirmed", &TextField::Confirmed);
}
HALCYON_DESCRIBE(InputField) {}
HALCYON_DESCRIBE(MeshInputField) {}

}  // namespace halcyon
