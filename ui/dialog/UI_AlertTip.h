/*
 * Declares a small tip box and the question that is passed to one. The layout is a bit mask of
 * parts, and a new box starts with 23, which is 16 + 4 + 2 + 1: title, cancel, OK and content. A
 * further part needs a free power of two, or the sums would overlap.
 */
#pragma once

#include "engine/ui/TextGraphic.h"
#include "framework/text/OptionalText.h"
#include "ui/dialog/Dialog.h"

namespace halcyon {

/// A question for a tip.
class AlertTipParam final : public Counted, public Question {
    HALCYON_CLASS(AlertTipParam, Counted)
public:
    explicit AlertTipParam(Question question = {}) : Question(std::move(question)) {}
};

/// A simpler box for a question.
class UI_AlertTip final : public Dialog {
    HALCYON_CLASS(UI_AlertTip, Dialog)
public:
    // Parts; the common ones are sums of them.
    HALCYON_IDS(Type_Content = 1, Type_OK = 2, Type_Cancel = 4, Type_CancelTop = 8, Type_Title = 16,
                Type_Tips = 32, Type_CenterOk = 64, Type_Common_Ok = 81, Type_Common_Ok_Cancel = 23,
                Type_Common_CenterOk_CancelTop = 73, Type_Common_CenterOk_CancelTop_Tips = 105,
                Type_Common_CenterOk_CancelTop_Tips_Title = 121)

    UI_AlertTip() : Dialog(Type_Common_Ok_Cancel) {}

    static void ShowCommonOK(OptionalText content, OptionalText confirmText, const Answer& callback);
    static void Close();

protected:
    std::vector<Part> GetParts() const override;

private:
    // The parts are separate bits: 73 is 64 + 8 + 1, so it holds neither 2 nor 4.
    Ref<SceneObject> mConfirmBtn, mCancelBtn, mCenterConfirmBtn, mTopCancelBtn;
    Ref<TextGraphic> mConfirmTxt, mCancelTxt, mContentTxt, mTipsTxt, mCenterConfirmTxt, mTitleTxt;
};

}  // namespace halcyon
