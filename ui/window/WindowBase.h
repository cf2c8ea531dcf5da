#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Where a window is in its life. While it loads, it is set up and gets its parameter.
enum class WindowLife { Loading, Opening, Open, Closing, Closed, Gone };

/// What windows and child windows have in common: a copy of a template that is set up once and then opened
/// and closed any number of times. Its owner, the window manager or the window around it, lists it until it
/// is closed, and then keeps it for a while.
///
/// A hook that throws is logged, and the window goes on without it. Hooks may open, close and destroy any
/// window, also their own: steps that this overtakes are left out.
class WindowBase : public Component {
    HALCYON_CLASS(WindowBase, Component)
public:
    void InitWindow();  ///< the first time only
    void SetParam(Value param);
    void OpenWindow();    ///< one that is closing right now opens when it has closed
    void UpdateWindow();  ///< to the top, and filled again
    void CloseWindow();
    void DestroyWindow();
    void TryUpdateLanguage() {}            ///< nothing to do: localized widgets are refreshed all together
    void LoadAndOpen(const Value& param);  ///< the whole way, for a new one or one that was closed

    const std::string& GetUiName() const { return m_UiName; }  ///< that of its template
    void SetUiName(std::string name) { m_UiName = std::move(name); }
    const Value& GetParam() const { return m_Param; }
    WindowLife GetLife() const { return m_Life; }
    /// From its first hook of opening on, until it begins to close.
    bool IsUp() const { return m_Life == WindowLife::Opening || m_Life == WindowLife::Open; }

    /// For who wants to open it while it is closing. The last order counts, also if that is another close.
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
    virtual void OnClosed() {}   ///< or destroyed, and then perhaps twice
    virtual void OnDestroying() {}

private:
    void RunHook(void (WindowBase::*hook)());

    WindowLife m_Life = WindowLife::Loading;
    bool m_IsInited = false;
    std::string m_UiName;
    Value m_Param;
    Callback<void()> m_AfterClose;
};

}  // namespace halcyon
