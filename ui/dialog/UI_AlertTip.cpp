#include "ui/dialog/UI_AlertTip.h"

#include "engine/object/ClassBuilder.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

AlertTipParam::AlertTipParam(int type, OptionalText content, OptionalText confirmText,
                             OptionalText cancelText, OptionalText tips, OptionalText title,
                             Dialog::Answer callback, int uiLayer)
    : type(type),
      content(content),
      confirmBtnTxt(confirmText),
      cancelBtnTxt(cancelText),
      tipsTxt(tips),
      titleTxt(title),
      callback(std::move(callback)),
      uiLayer(uiLayer) {}

Ptr<AlertTipParam> AlertTipParam::Copy() const {
    using View = std::string_view;
    return Make<AlertTipParam>(type, View(content), View(confirmBtnTxt), View(cancelBtnTxt), View(tipsTxt),
                               View(titleTxt), callback, uiLayer);
}

void UI_AlertTip::Show(const Ptr<AlertTipParam>& param) {
    XUIManager::OpenWindow("UI_AlertTip", param);
}
void UI_AlertTip::ShowCommonOK(OptionalText content, OptionalText confirmText, const Answer& callback) {
    Show(Make<AlertTipParam>(Type_Common_Ok, content, confirmText, OptionalText(), OptionalText(),
                             OptionalText(), callback));
}
void UI_AlertTip::Close() {
    XUIManager::CloseWindow("UI_AlertTip");
}

std::vector<Dialog::DialogButton> UI_AlertTip::GetButtons() const {
    return {{mConfirmBtn, true}, {mCenterConfirmBtn, true}, {mCancelBtn}, {mTopCancelBtn}};
}

void UI_AlertTip::OnSetParam(const Value& param) {
    if (const auto* alert = param.As<AlertTipParam>()) m_Alert = alert->Copy();
    MoveToLayer(m_Alert->uiLayer);
}

void UI_AlertTip::OnOpenWindow() {
    const std::pair<int, ObjectOrComponent> parts[]{
        {Type_OK, mConfirmBtn},  {Type_Cancel, mCancelBtn},          {Type_CancelTop, mTopCancelBtn},
        {Type_Title, mTitleTxt}, {Type_CenterOk, mCenterConfirmBtn}, {Type_Tips, mTipsTxt}};
    for (const auto& [bit, part] : parts)
        ShowPart(part, m_Alert->type & bit);

    SetText(mContentTxt, m_Alert->content);
    SetText(mTipsTxt, m_Alert->tipsTxt);
    SetText(mConfirmTxt, m_Alert->confirmBtnTxt, "uiItemBase034");
    SetText(mCenterConfirmTxt, m_Alert->confirmBtnTxt, "uiItemBase034");
    SetText(mCancelTxt, m_Alert->cancelBtnTxt, "uiItemBase035");
    SetText(mTitleTxt, m_Alert->titleTxt, "uiQualityStatPoints014");
}

void UI_AlertTip::OnAnswer(int answer) {
    const Answer callback = m_Alert->callback;
    callback(answer);
}

HALCYON_DESCRIBE(AlertTipParam) {
    type.Constructor<>()
        .Constructor<int, OptionalText, OptionalText, OptionalText, OptionalText, OptionalText,
                     Dialog::Answer, int>(nullptr, int(UILayer::Alert))
        .Property("type", &AlertTipParam::type)
        .Property("content", &AlertTipParam::content)
        .Property("confirmBtnTxt", &AlertTipParam::confirmBtnTxt)
        .Property("cancelBtnTxt", &AlertTipParam::cancelBtnTxt)
        .Property("tipsTxt", &AlertTipParam::tipsTxt)
        .Property("titleTxt", &AlertTipParam::titleTxt)
        .Property("callback", &AlertTipParam::callback)
        .Property("uiLayer", &AlertTipParam::uiLayer);
}

namespace {

using T = OptionalText;
using Answer = Dialog::Answer;

void ShowOkCancel(T content, T confirm, T cancel, Answer answer) {
    UI_AlertTip::Show(
        Make<AlertTipParam>(UI_AlertTip::Type_Common_Ok_Cancel, content, confirm, cancel, T(), T(), answer));
}
void ShowAll(T content, T confirm, T tips, T title, Answer answer) {
    UI_AlertTip::Show(Make<AlertTipParam>(UI_AlertTip::Type_Common_CenterOk_CancelTop_Tips_Title, content,
                                          confirm, T(), tips, title, answer));
}

}  // namespace

HALCYON_DESCRIBE(UI_AlertTip) {
    type.AddIds(kIds);
    type.Stored("mConfirmBtn", &UI_AlertTip::mConfirmBtn)
        .Stored("mConfirmTxt", &UI_AlertTip::mConfirmTxt)
        .Stored("mCancelBtn", &UI_AlertTip::mCancelBtn)
        .Stored("mCancelTxt", &UI_AlertTip::mCancelTxt)
        .Stored("mContentTxt", &UI_AlertTip::mContentTxt)
        .Stored("mTipsTxt", &UI_AlertTip::mTipsTxt)
        .Stored("mCenterConfirmBtn", &UI_AlertTip::mCenterConfirmBtn)
        .Stored("mCenterConfirmTxt", &UI_AlertTip::mCenterConfirmTxt)
        .Stored("mTopCancelBtn", &UI_AlertTip::mTopCancelBtn)
        .Stored("mTitleTxt", &UI_AlertTip::mTitleTxt);

    type.Method("ShowCommonOK", &UI_AlertTip::ShowCommonOK)
        .Method("ShowCommonOKCancel", &ShowOkCancel)
        .Method("ShowCommonCenterOkCancelTopTipsTitle", &ShowAll)
        .Method("Close", &UI_AlertTip::Close);
}

}  // namespace halcyon
