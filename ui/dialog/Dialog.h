#pragma once

#include "framework/transform/ObjectOrComponent.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

class TextGraphic;

/// What the two built-in dialogs have in common: buttons that close them, and an answer to whoever asked.
class Dialog : public XUIWindow {
    HALCYON_CLASS(Dialog, XUIWindow)
public:
    /// Gets 1 for a confirm button, -1 for any other, or what the player has typed.
    using Answer = Callback<void(const Value& answer)>;

protected:
    /// A confirm button answers 1.
    struct DialogButton {
        Ref<SceneObject> object;
        bool confirms = false;
    };
    virtual std::vector<DialogButton> GetButtons() const { return {}; }
    /// The dialog is closed; the answer may open it again.
    virtual void OnAnswer(int answer) {}

    void OnSetParent() override;
    void OnRegistWindow() override;
    void OnUnRegistWindow() override;

    void Press(Ref<SceneObject> clicked);
    void MoveToLayer(int layer);
    static void ShowPart(const ObjectOrComponent& part, bool shown);
    /// The words of the key in place of an empty text.
    static void SetText(const Ref<TextGraphic>& label, const std::string& text,
                        std::string_view defaultKey = {});
};

}  // namespace halcyon
