#include "ui/dialog/UI_Alert.h"

#include "engine/object/ClassBuilder.h"
#include "ui/localization/LangFacade.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

AlertParam::AlertParam(int type, OptionalText content, OptionalText title, OptionalText tip,
                       OptionalText confirmText, OptionalText cancelText, int showTime,
                       Ptr<ScriptTable> itemData, Dialog::Answer callback, int uiLayer)
    : type(type),
      content(content),
      title(title),
      tip(tip),
      confirmBtnTxt(confirmText),
      cancelBtnTxt(cancelText),
      showTime(showTime),
      itemData(std::move(itemData)),
      callback(std::move(callback)),
      uiLayer(uiLayer) {}

Ptr<AlertParam> AlertParam::Copy() const {
    using View = std::string_view;
    return Make<AlertParam>(type, View(content), View(title), View(tip), View(confirmBtnTxt),
                            View(cancelBtnTxt), showTime, itemData, callback, uiLayer);
}

void UI_Alert::Show(const Ptr<AlertParam>& param) {
    XUIManager::OpenWindow("UI_Alert", param);
}
static void ShowParts(int type, OptionalText content, OptionalText tip, OptionalText title,
                      OptionalText confirm, OptionalText cancel, int showTime, Ptr<ScriptTable> item,
                      Dialog::Answer answer) {
    UI_Alert::Show(Make<AlertParam>(type, content, title, tip, confirm, cancel, showTime, item, answer));
}
void UI_Alert::ShowCommonOK(OptionalText content, OptionalText title, OptionalText confirmText,
                            const Answer& callback) {
    ShowParts(Type_Common_Ok, content, {}, title, confirmText, {}, -1, {}, callback);
}
void UI_Alert::RepeatShow(const std::string& content) {
    const auto again = [content](const Value&) { RepeatShow(content); };
    ShowCommonOK(std::string_view(content), {}, {}, again);
}

std::vector<Dialog::DialogButton> UI_Alert::GetButtons() const {
    return {{mConfirmBtn, true}, {mCenterBtn, true}, {mCancelBtn}};
}

void UI_Alert::OnInitWindow() {
    if (mLuaComponet) mLuaComponet->InitComponent();
}

void UI_Alert::OnSetParam(const Value& param) {
    if (const auto* alert = param.As<AlertParam>()) m_Alert = alert->Copy();
    MoveToLayer(m_Alert->uiLayer);
}

void UI_Alert::OnOpenWindow() {
    const std::pair<int, ObjectOrComponent> parts[]{
        {Type_OK, mConfirmBtn},   {Type_Center, mCenterBtn},   {Type_Cancel, mCancelBtn},
        {Type_Close, mCloseBtn},  {Type_Input, mInputTxt},     {Type_Tip, mTipTxt},
        {Type_Img, mLuaComponet}, {Type_Content, mContentTxt}, {Type_Title, mTitleTxt}};
    for (const auto& [bit, part] : parts)
        ShowPart(part, m_Alert->type & bit);

    SetText(mContentTxt, m_Alert->content);
    SetText(mTipTxt, m_Alert->tip);
    SetText(mConfirmTxt, m_Alert->confirmBtnTxt, "uiItemBase034");
    SetText(mCenterTxt, m_Alert->confirmBtnTxt, "uiItemBase034");
    SetText(mCancelTxt, m_Alert->cancelBtnTxt, "uiItemBase035");
    SetText(mTitleTxt, m_Alert->title, "ui_Carrousel_005");
    if (mInputTxt) mInputTxt->SetText(m_Alert->content);
    if (mLuaComponet) mLuaComponet->SetData(m_Alert->itemData ? Value(m_Alert->itemData) : Value());

    m_Countdown.Cancel();
    if (m_Alert->showTime >= 1) m_Countdown = CallRepeating(1, 1, {this, &UI_Alert::OnSecond});
}

void UI_Alert::OnSecond() {
    --m_Alert->showTime;
    const std::string& text = m_Alert->confirmBtnTxt;
    SetText(mConfirmTxt, (text.empty() ? LangFacade::GetLang("ConfirmTips001") : text) +
                             std::to_string(m_Alert->showTime));
    if (m_Alert->showTime < 1) CloseWindow();
}

void UI_Alert::OnAnswer(int answer) {
    const Answer callback = m_Alert->callback;
    if (!(m_Alert->type & Type_Input)) return callback(answer);
    if (answer == 1 && mInputTxt && !mInputTxt->GetText().empty()) callback(mInputTxt->GetText());
}

HALCYON_DESCRIBE(AlertParam) {
    type.Constructor<>()
        .Constructor<int, OptionalText, OptionalText, OptionalText, OptionalText, OptionalText, int,
                     Ptr<ScriptTable>, Dialog::Answer, int>(nullptr, int(UILayer::Alert))
        .Property("type", &AlertParam::type)
        .Property("content", &AlertParam::content)
        .Property("title", &AlertParam::title)
        .Property("tip", &AlertParam::tip)
        .Property("showTime", &AlertParam::showTime)
        .Property("callback", &AlertParam::callback)
        .Property("uiLayer", &AlertParam::uiLayer)
        .Property("itemData", &AlertParam::itemData)
        .Property("confirmBtnTxt", &AlertParam::confirmBtnTxt)
        .Property("cancelBtnTxt", &AlertParam::cancelBtnTxt);
}

// ---- The ways in which scripts ask ------------------------------------------------------------------------

namespace {

using T = OptionalText;
using Item = Ptr<ScriptTable>;
using Answer = Dialog::Answer;

void ShowKind(int index, T content, T tip, T title, T confirm, T cancel, int showTime, Item item,
              Answer answer) {
    constexpr int kTypes[]{76, 67, 172, 491, 60, 51, 332, 323, 428, 491, 316, 307, 492};
    index = std::clamp(index, 0, int(std::size(kTypes)) - 1);
    ShowParts(kTypes[index], content, tip, title, confirm, cancel, showTime, item, answer);
}
void ShowOkCancel(T content, T confirm, T cancel, Answer answer) {
    ShowParts(UI_Alert::Type_Common_OkCancel, content, {}, {}, confirm, cancel, -1, {}, answer);
}
void ShowOkCancelTitle(T content, T title, T confirm, T cancel, Answer answer) {
    ShowParts(UI_Alert::Type_Common_OkCancel_Title, content, {}, title, confirm, cancel, -1, {}, answer);
}
void ShowItemOk(Item item, T tip, T title, T confirm, Answer answer) {
    ShowParts(UI_Alert::Type_Item_Ok, {}, tip, title, confirm, {}, -1, item, answer);
}
void ShowItemOkCancel(Item item, T content, T tip, T title, T confirm, T cancel, Answer answer) {
    ShowParts(UI_Alert::Type_Item_OkCancel, content, tip, title, confirm, cancel, -1, item, answer);
}

}  // namespace

HALCYON_DESCRIBE(UI_Alert) {
    type.AddIds(kIds);
    type.Stored("mConfirmBtn", &UI_Alert::mConfirmBtn)
        .Stored("mConfirmTxt", &UI_Alert::mConfirmTxt)
        .Stored("mCenterBtn", &UI_Alert::mCenterBtn)
        .Stored("mCenterTxt", &UI_Alert::mCenterTxt)
        .Stored("mCancelBtn", &UI_Alert::mCancelBtn)
        .Stored("mCancelTxt", &UI_Alert::mCancelTxt)
        .Stored("mContentTxt", &UI_Alert::mContentTxt)
        .Stored("mInputTxt", &UI_Alert::mInputTxt)
        .Stored("mTitleTxt", &UI_Alert::mTitleTxt)
        .Stored("mTipTxt", &UI_Alert::mTipTxt)
        .Stored("mLuaComponet", &UI_Alert::mLuaComponet);

    type.Method("Show", &UI_Alert::Show)
        .Method("Show", &ShowParts)
        .Method("StaticTypeShow", &ShowKind)
        .Method("ShowCommonOK", &UI_Alert::ShowCommonOK)
        .Method("ShowCommonOKCancel", &ShowOkCancel)
        .Method("ShowCommonOKCancelTitle", &ShowOkCancelTitle)
        .Method("ShowItemOK", &ShowItemOk)
        .Method("ShowItemOKCancel", &ShowItemOkCancel)
        .Method("RepeatShow", &UI_Alert::RepeatShow);
}

}  // namespace halcyon
