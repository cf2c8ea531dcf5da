#pragma once

#include "engine/object/CallbackChain.h"
#include "engine/render/RenderTexture.h"
#include "framework/events/XEventDispatcher.h"
#include "ui/window/UIHistory.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

class Camera;
class Canvas;

/// Opens and closes all windows of the game, by name: that of a window's template, and of its class, if any.
///
/// It stands on the object "UIRoot". Before `Init` nothing opens, nothing is open, and the canvas has its
/// reference size.
class XUIManager final : public Component {
    HALCYON_CLASS(XUIManager, Component)
public:
    static void Init();  ///< once, at the start of the client
    static Ref<XUIManager> TryGetInstance() { return s_Instance; }

    /// One that is open comes to the top and is filled again. A closed one may take a while to come; until
    /// then further requests for it are dropped.
    static void OpenWindow(const std::string& name, const Value& param = {});
    static void CloseWindow(const std::string& name);  ///< it is not gone back to, either
    static void TweenCloseWindow(const std::string& name);
    /// Closes the top window that responds to the back key, and answers its name; nothing if there is none.
    static Value AnswerBackKey();
    static void CloseAllWindow(bool record);  ///< but those that float; recorded, they can be gone back to
    static void CloseFloatWindow();
    static void PreCacheWindow(const std::string& name);  ///< so that it opens at once

    /// Opens it in place of all others. From there, `CloseWindowAndBack` brings them back.
    static void JumpWindow(const std::string& name, const Value& param = {});
    static void GoBackWindow() { GoBackFrom({}); }  ///< leaves open what is open
    static void CloseWindowAndBack(const std::string& name) { GoBackFrom(name); }
    static void CloseWindowAndBackToFirst(const std::string& name);
    static void ClearHistory();
    static int GetHistoryDepth();
    static int GetNextStep();  ///< the number that the next step into the history gets
    /// Over all later ones, and also in the middle of the close that has recorded it. False when the step is
    /// no longer in the history.
    static bool GoBackTo(int step);
    static void ClearCache();

    /// An open one. One that is opening is found, too, but counts as open only when its hooks are through.
    static Ref<XUIWindow> FindWindow(const std::string& name);
    static bool IsWindowOpened(const std::string& name) { return Windows().IsOpen(FindWindow(name)); }
    static bool IsChildWindowOpened(const std::string& parentName, const std::string& name);
    /// Nothing when a full-screen window hides it.
    static Ref<SceneObject> FindGameObject(const std::string& windowName, const std::string& path);
    static bool IsFullScreen();
    static bool IsBlockWorldEvent();  ///< touches are for the windows
    static bool IsUILayerOpened(int layer);
    static void HideAllUI(bool hide);

    /// Of windows their names are told, of child windows themselves.
    enum Notice { WindowOpened, WindowClosed, ChildOpened, ChildClosed };
    static XEventDispatcher& Events();

    // What the windows lie on
    static Ref<Camera> GetUICamera();
    static Ref<SceneObject> GetRoot();  ///< above the layers
    static Ref<SceneObject> GetLayer(int layer);
    static Ref<Canvas> GetCanvas();
    static constexpr float PerfectWidth = 1920, PerfectHeight = 1080;  ///< that of the reference canvas
    static Vector2 GetCanvasSize();
    static void UpdateCanvasDepth(int layer);  ///< stacks the sorting orders of its windows

    // Backgrounds of windows show what lay below them. Who needs the picture sets `takeShot`; the renderer
    // takes it and calls UIRefreshCallback, and in the next late pass all who wait hear of it.
    static inline bool takeShot = false;
    Ptr<RenderTexture> uiBlurRt, sceneBlurRt;
    CallbackChain<> RefreshCallbacks;
    void UIRefreshCallback();

protected:
    void OnFrame() override;
    void OnLateFrame() override;

private:
    friend class XUIChildWindow;
    friend class XUIWindow;

    static void Raise(Notice notice, const Value& window);
    static void OnWindowOpening(XUIWindow& window);
    static void OnWindowOpened(XUIWindow& window);
    static void OnWindowClosed(XUIWindow& window, bool isAnnounced);
    static void MoveToTop(XUIWindow& window);

    void InitLayers();
    void Record(const std::string& toWindow);
    void CloseAll(bool floating);
    static void GoBackFrom(const std::string& name);
    static void OpenAll(const std::optional<UIHistory::Node>& node);

    /// Of the manager; empty before there is one.
    static WindowStore<XUIWindow>& Windows();

    static inline Ref<XUIManager> s_Instance;

    Ref<SceneObject> mCacheRootGO;  // holds the layers, and windows that were loaded ahead
    Ref<Canvas> mOverlayCanvas;
    Ref<Camera> mUICamera;
    std::vector<Ref<SceneObject>> m_Layers;

    WindowStore<XUIWindow> m_Windows;
    UIHistory m_History;
    std::vector<Ref<XUIWindow>> m_Leaving;      // what a close of many has still to close
    std::vector<UIHistory::Entry> m_Returning;  // what a way back has still to open, the top one first
    bool m_IsRefreshed = false;
};

}  // namespace halcyon
