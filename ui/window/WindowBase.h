#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// What windows and child windows have in common: a copy of a template that is set up once and then opened
/// and closed any number of times. Its owner, the window manager or the window around it, lists it while it
/// is open and keeps it for a while when it is closed.
///
/// A hook that throws is logged, and the window goes on without it; only the error of a close reaches
/// the caller (see StaysOpenOnError). Hooks may open, close and destroy any window, also their own: steps
/// that this overtakes are left out.
class WindowBase : public Component {
    HALCYON_CLASS(WindowBase, Component)
public:
    void InitWindow();  ///< the first time only
    void SetParam(Value param);
    void OpenWindow();    ///< one that is closing right now opens when it has closed
    void UpdateWindow();  ///< to the top, and filled again
    void CloseWindow();
    void DestroyWindow();
    void TryUpdateLanguage() {}  ///< nothing to do: localized widgets are refreshed all together

    const std::string& GetUiName() const { return m_UiName; }  ///< that of its template
    void SetUiName(std::string name) { m_UiName = std::move(name); }
    const Value& GetParam() const { return m_Param; }
    bool IsOpened() const { return m_IsOpened; }
    bool IsClosing() const { return m_IsClosing; }
    bool IsDestroyed() const { return m_IsDestroyed; }

    /// For who wants to open it while it is closing; the last call counts.
    void CallAfterClose(Callback<void()> call) { m_AfterClose = std::move(call); }

protected:
    // For each window to fill in, in the order in which they run.
    virtual void OnSetUp() {}  ///< before all others: what the window itself needs
    virtual void OnSetParent() {}
    virtual void OnInitWindow() {}
    virtual void OnSetParam(const Value& param) {}
    virtual void OnRegistWindow() {}  ///< listen to events and buttons
    virtual void OnOpenWindow() {}    ///< fill the window
    virtual void OnUpdateWindow() { OnOpenWindow(); }
    virtual void OnUnRegistWindow() {}  ///< also once more before it is destroyed
    virtual void OnCloseWindow() {}
    virtual void OnDestroyWindow() {}

    // For its owner.
    virtual void OnOpening() {}  ///< before the hooks of opening
    virtual void OnOpened() {}
    virtual void OnClosing() {}  ///< before the hooks of closing
    virtual void OnGone() {}     ///< closed, or destroyed while it was open
    virtual void OnDestroying() {}
    /// When a hook of closing throws: the close is given up and can be tried again, or else it is finished.
    virtual bool StaysOpenOnError() const { return true; }

private:
    void FinishClose();
    void RunHook(void (WindowBase::*hook)());

    std::string m_UiName;
    Value m_Param;
    Callback<void()> m_AfterClose;
    unsigned m_Turn = 0;  // moves on when it opens, closes or goes: who finds another one was overtaken
    bool m_IsInited = false, m_IsOpened = false, m_IsClosing = false, m_IsDestroyed = false;
};

}  // namespace halcyon
