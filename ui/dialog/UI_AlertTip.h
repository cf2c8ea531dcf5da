#pragma once

#include "engine/ui/TextGraphic.h"
#include "framework/text/OptionalText.h"
#include "ui/dialog/Dialog.h"

namespace halcyon {

/// What a tip shows, and who gets the answer. Empty texts have their usual words.
class AlertTipParam final : public Counted {
    HALCYON_CLASS(AlertTipParam, Counted)
public:
    explicit AlertTipParam(int type = 0) : type(type) {}
    AlertTipParam(int type, OptionalText content, OptionalText confirmText, OptionalText cancelText,
                  OptionalText tips, OptionalText title, Dialog::Answer callback,
                  int uiLayer = UILayer::Alert);
    Ptr<AlertTipParam> Copy() const;

    int type = 0;  ///< of UI_AlertTip
    std::string content, confirmBtnTxt, cancelBtnTxt, tipsTxt, titleTxt;
    Dialog::Answer callback;
    int uiLayer = UILayer::Alert;
};

/// A simpler box for a question. There is one: a second request takes its place.
class UI_AlertTip final : public Dialog {
    HALCYON_CLASS(UI_AlertTip, Dialog)
public:
    HALCYON_IDS(Type_Content = 1, Type_OK = 2, Type_Cancel = 4, Type_CancelTop = 8, Type_Title = 16,
                Type_Tips = 32,
                Type_CenterOk = 64,  // parts; what follows are sums of them
                Type_Common_Ok = 81, Type_Common_Ok_Cancel = 23, Type_Common_CenterOk_CancelTop = 73,
                Type_Common_CenterOk_CancelTop_Tips = 105, Type_Common_CenterOk_CancelTop_Tips_Title = 121)

    static void Show(const Ptr<AlertTipParam>& param);
    static void ShowCommonOK(OptionalText content, OptionalText confirmText, const Answer& callback);
    static void Close();

protected:
    std::vector<DialogButton> GetButtons() const override;
    void OnAnswer(int answer) override;
    void OnSetParam(const Value& param) override;
    void OnOpenWindow() override;

private:
    Ref<SceneObject> mConfirmBtn, mCancelBtn, mCenterConfirmBtn, mTopCancelBtn;
    Ref<TextGraphic> mConfirmTxt, mCancelTxt, mContentTxt, mTipsTxt, mCenterConfirmTxt, mTitleTxt;

    Ptr<AlertTipParam> m_Alert =
        Make<AlertTipParam>(Type_Common_Ok_Cancel);  // its own copy of the last parameter
};

}  // namespace halcyon
