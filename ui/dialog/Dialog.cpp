/*
 * Takes a question through a window's life, driven by the table of parts that a subclass returns
 * from GetParts. The parameter is copied into m_Question, registering hooks up the answer buttons,
 * opening shows or hides the parts and fills their labels, and a click goes to Press. GetParts is
 * called anew in each step, so it has to give the same objects each time.
 */
#include "ui/dialog/Dialog.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/TextGraphic.h"
#include "framework/pointer/XUIEventListener.h"
#include "ui/localization/LangFacade.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

void Dialog::OnSetParent() {
    GetConfig()->uiLayer = UILayer::Alert;
    XUIWindow::OnSetParent();
}

void Dialog::OnSetParam(const Value& param) {
    if (const auto* question = param.As<Question>()) m_Question = *question;
    // Only a question for another layer than the present one moves the window and has the new
    // layer stacked again.
    if (m_Question.uiLayer == GetLayer()) return;
    GetConfig()->uiLayer = m_Question.uiLayer;
    XUIWindow::OnSetParent();
    XUIManager::UpdateCanvasDepth(GetLayer());
}

void Dialog::OnRegistWindow() {
    for (const Part& part : GetParts())
        if (part.answer != 0 && part.object)
            XUIEventListener::Get(part.object)->onClick = {this, &Dialog::Press};
}
void Dialog::OnUnRegistWindow() {
    for (const Part& part : GetParts())
        if (part.answer != 0 && part.object) XUIEventListener::Get(part.object)->onClick = {};
    m_Question.callback = {};  // however it closes: nobody can answer any more
}

void Dialog::OnOpenWindow() {
    for (const Part& part : GetParts()) {
        if (part.bit != 0 && part.object) part.object->SetActive(m_Question.type & part.bit);
        if (!part.label) continue;
        const std::string& text = m_Question.*part.text;
        part.label->SetText(text.empty() ? LangFacade::GetLang(part.usualWords) : text);
    }
}

Ref<SceneObject> Dialog::GetBackButton() const {
    Ref<SceneObject> button = mCloseBtn;
    // A cancel button that the type shows wins over the close button; one that it hides is taken
    // only when there is no close button.
    for (const Part& part : GetParts())
        if (part.answer < 0 && (!button || m_Question.type & part.bit)) button = part.object;
    return button;
}

void Dialog::Press(Ref<SceneObject> clicked) {
    CallEventOnClick(clicked == mCloseBtn ? UIAudioType::Close : UIAudioType::Click, clicked->GetName());
    // Stays -1 for a button that isn't an answering part, such as the alert's close button.
    int button = -1;
    for (const Part& part : GetParts())
        if (part.answer != 0 && part.object == clicked) button = part.answer;
    // Taken along: closing ends the question, and who hears of it may ask the next one.
    const Value answer = ReadAnswer(button);
    const Answer callback = m_Question.callback;
    CloseWindow();
    if (answer) callback(answer);
}

HALCYON_DESCRIBE(Dialog) {}

}  // namespace halcyon
