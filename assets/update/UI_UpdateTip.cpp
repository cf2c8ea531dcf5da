/*
 * Puts one question at a time to the player through a single tip object, made from a built-in
 * template at the first question and used again for later ones. Show stores the answer callback,
 * fills in texts and buttons and activates the object; a press on either button comes back through
 * OnClickClose, which hands 1 or -1 to that callback. A second Show while a tip is open overwrites
 * the callback, so the earlier question goes unanswered.
 */
#include "assets/update/UI_UpdateTip.h"

#include "assets/update/UpdateLangUtil.h"
#include "engine/asset/Assets.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTemplate.h"
#include "framework/pointer/XUIEventListener.h"

namespace halcyon {

void UI_UpdateTip::Show(const std::string& message, int alertType, const std::string& confirmLabel,
                        const Answer& answer) {
    if (!s_Tip) {
        const auto source = Assets::LoadBuiltIn<ObjectTemplate>("UI_UpdateTip");
        if (!source) throw Error("The built-in template UI_UpdateTip is missing");
        const Ref<SceneObject> object = source->Instantiate();
        // s_Tip is static and is used from any scene, so its object must not go away with the
        // scene in which it was made.
        object->SurviveSceneLoads();
        s_Tip = object->GetComponent<UI_UpdateTip>();
        for (const Ref<SceneObject>& button : {s_Tip->mConfirmBtn, s_Tip->mCancelBtn})
            XUIEventListener::Get(button)->onClick = {s_Tip.Get(), &UI_UpdateTip::OnClickClose};
    }
    s_Tip->m_Answer = answer;
    s_Tip->Fill(message, alertType, confirmLabel);
    s_Tip->GetObject()->SetActive(true);
}

void UI_UpdateTip::Fill(const std::string& message, int alertType, const std::string& confirmLabel) {
    mTitleTxt->SetText(UpdateLangUtil::GetString("ui_Carrousel_005"));
    mContentTxt->SetText(message);
    // The type is a bit mask: 3 & 1 and 3 & 2 are both nonzero, so Type_OKCancel shows both
    // buttons, while 1 hides the cancel button.
    mConfirmBtn->SetActive(alertType & AlertType::Type_OK);
    mCancelBtn->SetActive(alertType & AlertType::Type_Cancel);
    mConfirmTxt->SetText(confirmLabel.empty() ? UpdateLangUtil::GetString("ConfirmTips001") : confirmLabel);
    m_CancelTxt->SetText(UpdateLangUtil::GetString("ConfirmTips002"));
}

void UI_UpdateTip::Close() {
    if (!s_Tip) return;
    s_Tip->GetObject()->SetActive(false);
    s_Tip->m_Answer = {};
}

void UI_UpdateTip::OnClickClose(const Ref<SceneObject>& clicked) {
    // Copied first, because Close empties m_Answer and because the answer may itself call Show,
    // which would replace the member while it is being called. When the tip stays open, the member
    // is kept and a further press answers again.
    const Answer answer = m_Answer;
    if (!s_StaysOpen) Close();
    answer(clicked == mConfirmBtn ? 1 : -1);
}

HALCYON_DESCRIBE(UI_UpdateTip) {
    type.Setting("mConfirmBtn", &UI_UpdateTip::mConfirmBtn)
        .Setting("mConfirmTxt", &UI_UpdateTip::mConfirmTxt)
        .Setting("mCancelBtn", &UI_UpdateTip::mCancelBtn)
        .Stored("m_CancelTxt", &UI_UpdateTip::m_CancelTxt)
        .Setting("mContentTxt", &UI_UpdateTip::mContentTxt)
        .Setting("mTitleTxt", &UI_UpdateTip::mTitleTxt)
        .Method("Show", &UI_UpdateTip::Show)
        .Method("IsShowing", &UI_UpdateTip::IsShowing)
        .Method("Close", &UI_UpdateTip::Close)
        .Method("SetTipNoExit", &UI_UpdateTip::SetTipNoExit)
        .Method("OnClickClose", &UI_UpdateTip::OnClickClose);
}

}  // namespace halcyon
