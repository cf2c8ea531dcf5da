#pragma once

#include "engine/object/Type.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

namespace halcyon {

/// Which buttons a tip has.
HALCYON_ID_CLASS(AlertType, Type_OK = 1, Type_Cancel = 2, Type_OKCancel = 3)

/// A question to the player while neither windows nor bundles are there yet. It is made of the built-in
/// template of its name.
class UI_UpdateTip final : public Component {
    HALCYON_CLASS(UI_UpdateTip, Component)
public:
    using Answer = Callback<void(int answer)>;  ///< 1 for the confirm button, else -1

    /// Takes the place of one that is open. Without a label the confirm button has its usual one.
    static void Show(const std::string& message, int alertType, const std::string& confirmLabel,
                     const Answer& answer);
    static bool IsShowing() { return s_Tip && s_Tip->GetObject()->IsActiveSelf(); }
    static void Close();                                                   ///< without an answer
    static void SetTipNoExit(bool staysOpen) { s_StaysOpen = staysOpen; }  ///< also when a button is pressed

    void OnClickClose(const Ref<SceneObject>& clicked);

private:
    void Fill(const std::string& message, int alertType, const std::string& confirmLabel);

    static inline Ref<UI_UpdateTip> s_Tip;
    static inline bool s_StaysOpen = false;

    Ref<SceneObject> mConfirmBtn, mCancelBtn;
    Ref<Label> mConfirmTxt, m_CancelTxt, mContentTxt, mTitleTxt;
    Answer m_Answer;
};

}  // namespace halcyon
