/*
 * Declares the message box and the parameter that scripts build for it. AlertParam makes a
 * Question into an object that can be passed on opening the window; the type in it is a sum of
 * bits that decides which parts UI_Alert shows. A question with an input field is answered with
 * text, others with a number.
 */
#pragma once

#include "engine/controls/TextField.h"
#include "engine/ui/TextGraphic.h"
#include "framework/text/OptionalText.h"
#include "ui/dialog/Dialog.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A question for an alert.
class AlertParam final : public Counted, public Question {
    HALCYON_CLASS(AlertParam, Counted)
public:
    explicit AlertParam(Question question = {}) : Question(std::move(question)) {}
};

/// The message box. With an input field the answer is what was typed, and only on confirming.
class UI_Alert final : public Dialog {
    HALCYON_CLASS(UI_Alert, Dialog)
public:
    // Each part is a power of two, so a sum can be taken apart again: 67 is 64 + 2 + 1, content
    // with cancel and confirm. Adding 256 gives the titled kind, as 76 becomes 332; 491 has the
    // title already.
    HALCYON_IDS(Type_OK = 1, Type_Cancel = 2, Type_Center = 4, Type_Close = 8, Type_Input = 16, Type_Tip = 32,
                Type_Content = 64, Type_Img = 128, Type_Title = 256,  // parts; what follows are sums of them
                Type_Common_Ok = 76, Type_Common_OkCancel = 67, Type_Item_Ok = 172, Type_Item_OkCancel = 491,
                Type_Input_Ok = 60, Type_Input_OkCancel = 51, Type_Common_Ok_Title = 332,
                Type_Common_OkCancel_Title = 323, Type_Item_Ok_Title = 428, Type_Item_OkCancel_Title = 491,
                Type_Input_Ok_Title = 316, Type_Input_OkCancel_Title = 307, Type_Item_Ok_Title_Content = 492)

    UI_Alert() : Dialog(Type_Common_OkCancel) {}

    static void Show(const Ptr<AlertParam>& param);
    static void ShowCommonOK(OptionalText content, OptionalText title, OptionalText confirmText,
                             const Answer& callback);
    static void RepeatShow(const std::string& content);  ///< comes back after every answer

protected:
    std::vector<Part> GetParts() const override;
    Value ReadAnswer(int answer) const override;
    // The close button goes through Press like the others and answers -1, or nothing where there
    // is an input field.
    void OnClickClose(Ref<SceneObject> clicked) override { Press(clicked); }
    void OnInitWindow() override;
    void OnOpenWindow() override;
    // Also stops the timer when a button closes the window before the time is up.
    void OnCloseWindow() override { m_Countdown.Cancel(); }

private:
    void OnSecond();

    Ref<SceneObject> mConfirmBtn, mCenterBtn, mCancelBtn;
    Ref<TextGraphic> mConfirmTxt, mCenterTxt, mCancelTxt, mContentTxt, mTitleTxt, mTipTxt;
    Ref<TextField> mInputTxt;
    Ref<XBaseComponent> mLuaComponet;  // shows the item
    TimedCall m_Countdown;
};

}  // namespace halcyon
