#pragma once

#include <optional>

#include "engine/controls/Selectable.h"
#include "engine/object/CallbackChain.h"

namespace halcyon {

class RectTransform;
class TextGraphic;

/// One line that the player types. It has the keys while it is selected; the return key, the escape key or a
/// press elsewhere ends that.
///
/// InputField writes into a Label, MeshInputField into a MeshText.
class TextField : public Selectable {
    HALCYON_CLASS(TextField, Selectable)
public:
    /// Whether keys are text now, and not orders to the game.
    static bool IsAnyEdited();

    const std::string& GetText() const { return m_Text; }
    void SetText(std::string text);
    CallbackChain<std::string> ValueChanged;  ///< after every change
    CallbackChain<std::string> EditEnded;
    CallbackChain<std::string> Confirmed;  ///< after that, if the return key has ended it

    /// Sees each typed character before it is taken in: the text, the place where it goes, counted in
    /// characters, and the character. Answers the one to take; 0 refuses it.
    using Filter = Callback<char32_t(std::string text, int position, char32_t character)>;
    void SetFilter(Filter filter) { m_Filter = std::move(filter); }

    bool IsEdited() const;
    int GetCaret() const { return m_Caret; }  ///< the number of characters before it
    void SetCaret(int position);

    void OnPointerDown(PointerEvent& event) override;
    void OnSelected() override;
    void OnDeselected() override { EndEdit(); }

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void OnFrame() override;
    virtual Ref<TextGraphic> FindTextGraphic() const { return nullptr; }

private:
    void EndEdit();
    void PressKey(const std::string& key);
    void TypeIn(const std::string& text);
    void Replace(int first, int count, std::u32string_view characters);
    void ShowText();
    void ShowCaret();
    void MakeCaret();

    std::string m_Text;
    Filter m_Filter;
    Ref<TextGraphic> m_Graphic;
    Ref<Graphic> m_CaretGraphic;  // made when it is first needed, unless the template has one
    int m_Caret = 0;
    double m_CaretShownAt = 0;
    std::optional<float> m_TextLeft;  // where the text stands when it fits; not before it has been shown
};

class InputField : public TextField {
    HALCYON_CLASS(InputField, TextField)
protected:
    Ref<TextGraphic> FindTextGraphic() const override;
};

class MeshInputField : public TextField {
    HALCYON_CLASS(MeshInputField, TextField)
protected:
    Ref<TextGraphic> FindTextGraphic() const override;
};

}  // namespace halcyon
