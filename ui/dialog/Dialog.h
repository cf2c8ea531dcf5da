#pragma once

#include "framework/transform/ObjectOrComponent.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

class TextGraphic;

/// What a dialog asks, and who gets the answer. An empty text has its usual words.
struct Question {
    /// Gets 1 for a confirm button, -1 for any other, or what the player has typed.
    using Answer = Callback<void(const Value& answer)>;

    int type = 0;  ///< the sum of the parts that are shown
    std::string content, title, tip, confirm, cancel;
    int showTime = -1;  ///< seconds until it closes without an answer; below 1 it stays
    Ptr<ScriptTable> itemData;
    Answer callback;
    int uiLayer = UILayer::Alert;
};

/// What the two built-in dialogs have in common: they show a question, and each button closes them and
/// answers. There is one of each: a second question takes the place of the first.
class Dialog : public XUIWindow {
    HALCYON_CLASS(Dialog, XUIWindow)
public:
    using Answer = Question::Answer;

protected:
    /// The type of a question that nobody has asked.
    explicit Dialog(int type = 0) { m_Question.type = type; }

    struct Part {
        int bit;  ///< of the question's type; 0 stays as it is
        ObjectOrComponent object;
        int answer = 0;  ///< of a button
        Ref<TextGraphic> label;
        std::string Question::*text = nullptr;
        const char* usualWords = "";  ///< their key
    };
    virtual std::vector<Part> GetParts() const { return {}; }
    /// What is told of a button's answer; nothing is not told.
    virtual Value ReadAnswer(int answer) const { return answer; }

    void OnSetParent() override;
    void OnSetParam(const Value& param) override;  ///< whose class is a Question, too
    void OnRegistWindow() override;
    void OnUnRegistWindow() override;
    void OnOpenWindow() override;
    Ref<SceneObject> GetBackButton() const override;  ///< the one that says no; hidden where one has to agree

    void Press(Ref<SceneObject> clicked);

    Question m_Question;
};

}  // namespace halcyon
