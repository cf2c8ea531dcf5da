/*
 * Fills the message box and offers scripts several ways to open it. The ways to ask all come down
 * to an AlertParam, with which the window is opened by name; Dialog then copies the question,
 * shows its parts and takes the click. This class adds the input field, the item component and a
 * countdown that closes the window without an answer.
 */
#include "ui/dialog/UI_Alert.h"

#include "engine/object/ClassBuilder.h"
#include "ui/localization/LangFacade.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

std::vector<Dialog::Part> UI_Alert::GetParts() const {
    // Each row ties a bit of the type to an object, its answer, its label and its text. Confirm
    // and centre share the answer 1 and the confirm text, so the type picks between them by its
    // bits; a text part is its own label. The close button has the answer 0 here, so Dialog leaves
    // its click to OnClickClose.
    return {{Type_OK, mConfirmBtn, 1, mConfirmTxt, &Question::confirm, "uiItemBase034"},
            {Type_Center, mCenterBtn, 1, mCenterTxt, &Question::confirm, "uiItemBase034"},
            {Type_Cancel, mCancelBtn, -1, mCancelTxt, &Question::cancel, "uiItemBase035"},
            {Type_Title, mTitleTxt, 0, mTitleTxt, &Question::title, "ui_Carrousel_005"},
            {Type_Content, mContentTxt, 0, mContentTxt, &Question::content},
            {Type_Tip, mTipTxt, 0, mTipTxt, &Question::tip},
            {Type_Input, mInputTxt},
            {Type_Img, mLuaComponet},
            {Type_Close, mCloseBtn}};
}

void UI_Alert::OnInitWindow() {
    if (mLuaComponet) mLuaComponet->InitComponent();
    // Confirming in the field counts as a click on the confirm button, even where the type shows
    // the centre one: both answer 1.
    if (mInputTxt) mInputTxt->Confirmed.Add({this, [this](const std::string&) { Press(mConfirmBtn); }});
}

void UI_Alert::OnOpenWindow() {
    Dialog::OnOpenWindow();
    if (mInputTxt) {
        // The content is also the field's first text, so it can be confirmed unchanged.
        mInputTxt->SetText(m_Question.content);
        if (m_Question.type & Type_Input) mInputTxt->Select();
    }
    if (mLuaComponet) mLuaComponet->SetData(m_Question.itemData ? Value(m_Question.itemData) : Value());

    // A second question may come while the first still counts down; the old timer would go on
    // beside the new one.
    m_Countdown.Cancel();
    if (m_Question.showTime >= 1) m_Countdown = CallRepeating(1, 1, {this, &UI_Alert::OnSecond});
}

void UI_Alert::OnSecond() {
    const std::string& text = m_Question.confirm;
    // With a showTime of 3 and the text OK, the label reads OK2, OK1 and OK0, and the last step
    // closes the window. Only m_Question, the window's copy, counts down, so the script's
    // parameter keeps its 3.
    const std::string seconds = std::to_string(--m_Question.showTime);
    if (mConfirmTxt)
        mConfirmTxt->SetText((text.empty() ? LangFacade::GetLang("ConfirmTips001") : text) + seconds);
    if (m_Question.showTime < 1) CloseWindow();
}

Value UI_Alert::ReadAnswer(int answer) const {
    // With an input field, cancelling and an empty text both give an empty Value, for which Press
    // calls nobody. A confirmed abc is answered as that text instead of 1.
    if (!(m_Question.type & Type_Input)) return answer;
    const std::string typed = answer == 1 && mInputTxt ? mInputTxt->GetText() : std::string();
    return typed.empty() ? Value() : Value(typed);
}

// ---- The ways in which scripts ask ------------------------------------------------------------------------

void UI_Alert::Show(const Ptr<AlertParam>& param) {
    XUIManager::OpenWindow("UI_Alert", param);
}

namespace {

/// The usual sums of parts, which scripts name by their place here.
constexpr int kTypes[]{76, 67, 172, 491, 60, 51, 332, 323, 428, 491, 316, 307, 492};

using T = OptionalText;
using Item = Ptr<ScriptTable>;
using Answer = Dialog::Answer;

// The title comes before the tip here, but after it in ShowParts; the named initializers keep each
// in its field.
Ptr<AlertParam> MakeParam(int type, T content, T title, T tip, T confirm, T cancel, int showTime, Item item,
                          Answer answer, int uiLayer) {
    return Make<AlertParam>(Question{.type = type,
                                     .content{content},
                                     .title{title},
                                     .tip{tip},
                                     .confirm{confirm},
                                     .cancel{cancel},
                                     .showTime = showTime,
                                     .itemData = item,
                                     .callback = answer,
                                     .uiLayer = uiLayer});
}

// What a caller leaves out keeps the defaults of Question: no countdown, and the alert layer.
void Ask(Question question) {
    UI_Alert::Show(Make<AlertParam>(std::move(question)));
}
void ShowParts(int type, T content, T tip, T title, T confirm, T cancel, int showTime, Item item,
               Answer answer) {
    Ask({.type = type,
         .content{content},
         .title{title},
         .tip{tip},
         .confirm{confirm},
         .cancel{cancel},
         .showTime = showTime,
         .itemData = item,
         .callback = answer});
}
void ShowKind(int index, T content, T tip, T title, T confirm, T cancel, int showTime, Item item,
              Answer answer) {
    // An index out of range takes the nearest end: -3 gives 76, and 20 gives 492.
    index = std::clamp(index, 0, int(std::size(kTypes)) - 1);
    ShowParts(kTypes[index], content, tip, title, confirm, cancel, showTime, item, answer);
}
void ShowOkCancel(T content, T confirm, T cancel, Answer answer) {
    Ask({.type = UI_Alert::Type_Common_OkCancel,
         .content{content},
         .confirm{confirm},
         .cancel{cancel},
         .callback = answer});
}
void ShowOkCancelTitle(T content, T title, T confirm, T cancel, Answer answer) {
    Ask({.type = UI_Alert::Type_Common_OkCancel_Title,
         .content{content},
         .title{title},
         .confirm{confirm},
         .cancel{cancel},
         .callback = answer});
}
void ShowItemOk(Item item, T tip, T title, T confirm, Answer answer) {
    // 172 is 128 + 32 + 8 + 4: item, tip, close button and centre button, which takes the confirm
    // text.
    Ask({.type = UI_Alert::Type_Item_Ok,
         .title{title},
         .tip{tip},
         .confirm{confirm},
         .itemData = item,
         .callback = answer});
}
void ShowItemOkCancel(Item item, T content, T tip, T title, T confirm, T cancel, Answer answer) {
    // 491 holds each part except the input field (16) and the centre button (4).
    Ask({.type = UI_Alert::Type_Item_OkCancel,
         .content{content},
         .title{title},
         .tip{tip},
         .confirm{confirm},
         .cancel{cancel},
         .itemData = item,
         .callback = answer});
}

}  // namespace

void UI_Alert::ShowCommonOK(OptionalText content, OptionalText title, OptionalText confirmText,
                            const Answer& callback) {
    // 76 is 64 + 8 + 4: content, close button and centre button.
    Ask({.type = Type_Common_Ok,
         .content{content},
         .title{title},
         .confirm{confirmText},
         .callback = callback});
}
void UI_Alert::RepeatShow(const std::string& content) {
    // The text is captured by copy, as the caller's string may be gone by the time of the answer.
    // Press closes the window before it calls this, so the new question isn't closed with the old
    // one.
    const auto again = [content](const Value&) { RepeatShow(content); };
    ShowCommonOK(std::string_view(content), {}, {}, again);
}

HALCYON_DESCRIBE(AlertParam) {
    type.Constructor<>()
        .Factory(&MakeParam, nullptr, int(UILayer::Alert))
        .Property("type", &AlertParam::type)
        .Property("content", &AlertParam::content)
        .Property("title", &AlertParam::title)
        .Property("tip", &AlertParam::tip)
        .Property("showTime", &AlertParam::showTime)
        .Property("callback", &AlertParam::callback)
        .Property("uiLayer", &AlertParam::uiLayer)
        .Property("itemData", &AlertParam::itemData)
        .Property("confirmBtnTxt", &AlertParam::confirm)
        .Property("cancelBtnTxt", &AlertParam::cancel);
}

HALCYON_DESCRIBE(UI_Alert) {
    type.AddIds(kIds);
    type.Setting("mConfirmBtn", &UI_Alert::mConfirmBtn)
        .Setting("mConfirmTxt", &UI_Alert::mConfirmTxt)
        .Setting("mCenterBtn", &UI_Alert::mCenterBtn)
        .Setting("mCenterTxt", &UI_Alert::mCenterTxt)
        .Setting("mCancelBtn", &UI_Alert::mCancelBtn)
        .Setting("mCancelTxt", &UI_Alert::mCancelTxt)
        .Setting("mContentTxt", &UI_Alert::mContentTxt)
        .Setting("mInputTxt", &UI_Alert::mInputTxt)
        .Setting("mTitleTxt", &UI_Alert::mTitleTxt)
        .Setting("mTipTxt", &UI_Alert::mTipTxt)
        .Setting("mLuaComponet", &UI_Alert::mLuaComponet);

    // Two functions share the name Show: one takes a ready parameter, the other its parts one by
    // one.
    type.Method("Show", &UI_Alert::Show)
        .Method("Show", &ShowParts)
        .Property("Type_UI", [] { return std::vector(std::begin(kTypes), std::end(kTypes)); })
        .Method("StaticTypeShow", &ShowKind)
        .Method("ShowCommonOK", &UI_Alert::ShowCommonOK)
        .Method("ShowCommonOKCancel", &ShowOkCancel)
        .Method("ShowCommonOKCancelTitle", &ShowOkCancelTitle)
        .Method("ShowItemOK", &ShowItemOk)
        .Method("ShowItemOKCancel", &ShowItemOkCancel)
        .Method("RepeatShow", &UI_Alert::RepeatShow);
}

}  // namespace halcyon
