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
void Dialog::MoveToLayer(int layer) {
    if (layer == GetLayer()) return;
    GetConfig()->uiLayer = layer;
    XUIWindow::OnSetParent();
    XUIManager::UpdateCanvasDepth(layer);
}

void Dialog::OnRegistWindow() {
    for (const DialogButton& button : GetButtons())
        if (button.object) XUIEventListener::Get(button.object)->onClick = {this, &Dialog::Press};
}
void Dialog::OnUnRegistWindow() {
    for (const DialogButton& button : GetButtons())
        if (button.object) XUIEventListener::Get(button.object)->onClick = {};
}

void Dialog::Press(Ref<SceneObject> clicked) {
    int answer = -1;
    for (const DialogButton& button : GetButtons())
        if (button.confirms && button.object == clicked) answer = 1;
    CloseWindow();
    OnAnswer(answer);
}

void Dialog::ShowPart(const ObjectOrComponent& part, bool shown) {
    if (part) part->SetActive(shown);
}
void Dialog::SetText(const Ref<TextGraphic>& label, const std::string& text, std::string_view defaultKey) {
    if (label) label->SetText(text.empty() ? LangFacade::GetLang(defaultKey) : text);
}

HALCYON_DESCRIBE(Dialog) {}

}  // namespace halcyon
