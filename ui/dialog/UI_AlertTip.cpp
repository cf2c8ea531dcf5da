/*
 * Lists the parts of another message box for Dialog and gives scripts their ways to open it. A
 * call packs its texts into an AlertTipParam, and the window is opened by name with it; from there
 * Dialog shows the parts and handles the click.
 */
#include "ui/dialog/UI_AlertTip.h"

#include "engine/object/ClassBuilder.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

std::vector<Dialog::Part> UI_AlertTip::GetParts() const {
    // Both confirm buttons share a text and the answer 1, and both cancel buttons answer -1; the
    // type's bits choose which are seen. The top one has no label. The content has bit 0, so its
    // object stays as it is for each type.
    return {{Type_OK, mConfirmBtn, 1, mConfirmTxt, &Question::confirm, "uiItemBase034"},
            {Type_CenterOk, mCenterConfirmBtn, 1, mCenterConfirmTxt, &Question::confirm, "uiItemBase034"},
            {Type_Cancel, mCancelBtn, -1, mCancelTxt, &Question::cancel, "uiItemBase035"},
            {Type_CancelTop, mTopCancelBtn, -1},
            {Type_Title, mTitleTxt, 0, mTitleTxt, &Question::title, "uiQualityStatPoints014"},
            {Type_Tips, mTipsTxt, 0, mTipsTxt, &Question::tip},
            {0, mContentTxt, 0, mContentTxt, &Question::content}};
}

// ---- The ways in which scripts ask ------------------------------------------------------------------------

namespace {

using T = OptionalText;
using Answer = Dialog::Answer;

// Tips come before the title here, and the named initializers put them into the field tip,
// whatever the order of the arguments.
Ptr<AlertTipParam> MakeParam(int type, T content, T confirm, T cancel, T tips, T title, Answer callback,
                             int uiLayer) {
    return Make<AlertTipParam>(Question{.type = type,
                                        .content{content},
                                        .title{title},
                                        .tip{tips},
                                        .confirm{confirm},
                                        .cancel{cancel},
                                        .callback = callback,
                                        .uiLayer = uiLayer});
}
void Show(int type, T content, T confirm, T cancel, T tips, T title, Answer callback) {
    // The short ways always ask in the alert layer; a script that wants another one sets uiLayer
    // on a parameter of its own.
    XUIManager::OpenWindow("UI_AlertTip",
                           MakeParam(type, content, confirm, cancel, tips, title, callback, UILayer::Alert));
}
void ShowOkCancel(T content, T confirm, T cancel, Answer callback) {
    Show(UI_AlertTip::Type_Common_Ok_Cancel, content, confirm, cancel, {}, {}, callback);
}
void ShowAll(T content, T confirm, T tips, T title, Answer callback) {
    // No cancel text is passed, since the cancel button at the top has no label to put it on.
    Show(UI_AlertTip::Type_Common_CenterOk_CancelTop_Tips_Title, content, confirm, {}, tips, title, callback);
}

}  // namespace

void UI_AlertTip::ShowCommonOK(OptionalText content, OptionalText confirmText, const Answer& callback) {
    Show(Type_Common_Ok, content, confirmText, {}, {}, {}, callback);
}
void UI_AlertTip::Close() {
    // Closes by name and not through Press, so the callback gets no answer.
    XUIManager::CloseWindow("UI_AlertTip");
}

HALCYON_DESCRIBE(AlertTipParam) {
    // Scripts see other names than the fields have: confirmBtnTxt is confirm, cancelBtnTxt is
    // cancel, tipsTxt is tip and titleTxt is title. Renaming a field here is harmless to them,
    // renaming a property isn't.
    type.Constructor<>()
        .Factory(&MakeParam, nullptr, int(UILayer::Alert))
        .Property("type", &AlertTipParam::type)
        .Property("content", &AlertTipParam::content)
        .Property("confirmBtnTxt", &AlertTipParam::confirm)
        .Property("cancelBtnTxt", &AlertTipParam::cancel)
        .Property("tipsTxt", &AlertTipParam::tip)
        .Property("titleTxt", &AlertTipParam::title)
        .Property("callback", &AlertTipParam::callback)
        .Property("uiLayer", &AlertTipParam::uiLayer);
}

HALCYON_DESCRIBE(UI_AlertTip) {
    type.AddIds(kIds);
    type.Setting("mConfirmBtn", &UI_AlertTip::mConfirmBtn)
        .Setting("mConfirmTxt", &UI_AlertTip::mConfirmTxt)
        .Setting("mCancelBtn", &UI_AlertTip::mCancelBtn)
        .Setting("mCancelTxt", &UI_AlertTip::mCancelTxt)
        .Setting("mContentTxt", &UI_AlertTip::mContentTxt)
        .Setting("mTipsTxt", &UI_AlertTip::mTipsTxt)
        .Setting("mCenterConfirmBtn", &UI_AlertTip::mCenterConfirmBtn)
        .Setting("mCenterConfirmTxt", &UI_AlertTip::mCenterConfirmTxt)
        .Setting("mTopCancelBtn", &UI_AlertTip::mTopCancelBtn)
        .Setting("mTitleTxt", &UI_AlertTip::mTitleTxt);

    // Type_UI gives a list with just one sum, confirm with cancel, made anew on each read.
    type.Property("Type_UI", [] { return std::vector<int>{Type_Common_Ok_Cancel}; })
        .Method("ShowCommonOK", &UI_AlertTip::ShowCommonOK)
        .Method("ShowCommonOKCancel", &ShowOkCancel)
        .Method("ShowCommonCenterOkCancelTopTipsTitle", &ShowAll)
        .Method("Close", &UI_AlertTip::Close);
}

}  // namespace halcyon
