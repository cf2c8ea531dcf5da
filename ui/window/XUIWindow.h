#pragma once

#include "ui/widget/XClickParam.h"
#include "ui/window/WindowStore.h"
#include "ui/window/XUIChildWindow.h"
#include "ui/window/XUIConfig.h"

namespace halcyon {

class XCanvasDepth;

/// A window that the manager opens by its name. See WindowBase for its life.
///
/// It has a canvas of its own, whose sorting order is its base depth. Depth components tie other canvases and
/// effects to it; the range that all of them take up is what the manager stacks.
class XUIWindow : public WindowBase {
    HALCYON_CLASS(XUIWindow, WindowBase)
public:
    const Ptr<XUIConfig>& GetConfig() const { return m_Config; }
    int GetLayer() const { return m_Config->uiLayer; }
    int GetUiType() const { return m_Config->uiType; }
    float GetCacheTime() const { return m_Config->cacheTime; }
    void SetCacheTime(float seconds) { m_Config->cacheTime = seconds; }

    bool IsFullScreen = false;       ///< the world is not drawn while it is open
    bool CanRespondBackKey = false;  ///< the key does as a tap on its close button
    bool AnswerBackKey();            ///< false if it does not respond, or a finger could not reach the button

    /// A script runs it.
    virtual bool IsScripted() const { return false; }

    /// Its buttons report here what calls for a sound.
    void CallEventOnClick(UIAudioType audioType, const std::string& button) {
        PlayClickSound(int(audioType), GetUiName(), button);
    }
    /// Set by the audio, which lies above this layer.
    static inline Callback<void(int audioType, const std::string& window, const std::string& button)>
        PlayClickSound;

    // Windows within this one. Those whose object is switched off are left alone by the calls for all.
    void OpenChildWindow(Ref<Transform> parent, const std::string& name, const Value& param) {
        OnOpenChildWindowByParam(parent, name, param);
    }
    void CloseChildWindow(const std::string& name);
    void CloseAllChildWindow();
    void DestroyAllChildWindow();
    void RefreshChildWindow(const std::string& name);
    void RefreshAllChildWindow();
    bool IsChildWindowOpened(const std::string& name) const;

    // Sorting orders
    int GetBaseDepth() const { return m_BaseDepth; }
    void SetBaseDepth(int depth);
    int GetMinCanvasDepth() const { return FindDepths().least; }
    int GetMaxCanvasDepthWithoutOffset() const { return FindDepths().most; }
    int GetMaxCanvasDepth() const { return GetMaxCanvasDepthWithoutOffset() + m_DepthUpperOffset; }
    void SetDepthUpperOffset(int offset);  ///< room above it, before the next window
    void RegisterCanvasDepth(Ref<XCanvasDepth> part);
    void UnregisterCanvasDepth(const Ref<XCanvasDepth>& part);

protected:
    virtual void OnClickClose(Ref<SceneObject> clicked);
    virtual Ref<SceneObject> GetBackButton() const { return mCloseBtn; }
    virtual void OnOpenChildWindowByParam(Ref<Transform> parent, const std::string& name, const Value& param);

    // Overriding windows call these, too.
    void OnSetUp() override;
    void OnSetParent() override;  ///< into the container of its layer

    void OnFrame() override { m_Children.cache.UpdateCache(); }

    Ref<SceneObject> mCloseBtn;  ///< else the one at "Title/Close_Btn"

private:
    friend class XUIChildWindow;

    void OnOpening() override;
    void OnOpened() override;
    void OnClosing() override;
    void OnClosed() override;
    void OnDestroying() override;

    void AddBackdrop();
    struct DepthRange {
        int least, most;
        bool operator==(const DepthRange&) const = default;
    };
    DepthRange FindDepths() const;
    template <class Action>
    void ForEachChild(const Action& action);

    const Ptr<XUIConfig> m_Config = Make<XUIConfig>();
    bool m_IsAnnounced = false;  // others were told that it has opened, and not yet that it has closed
    bool m_IsModal = false;      // a backdrop lies behind its content and takes what misses it
    Color m_BackdropColor;
    WindowStore<XUIChildWindow> m_Children;

    int m_BaseDepth = 0, m_DepthUpperOffset = 0;
    std::vector<Ref<XCanvasDepth>> m_Depths;
};

}  // namespace halcyon
