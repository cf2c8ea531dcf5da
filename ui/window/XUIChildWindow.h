#pragma once

#include "ui/window/WindowBase.h"

namespace halcyon {

class XUIWindow;

/// A window within a window, which opens it under one of its transforms. See WindowBase for its life.
class XUIChildWindow : public WindowBase {
    HALCYON_CLASS(XUIChildWindow, WindowBase)
public:
    float GetCacheTime() const { return 120; }

    const std::string& GetParentUIName() const { return m_ParentUIName; }
    void SetParentUIName(std::string name) { m_ParentUIName = std::move(name); }
    void SetParent(Ref<Transform> parent) { m_Parent = parent; }  ///< counts when it is set up
    void SetOwner(XUIWindow& owner);

protected:
    void OnSetParent() override;  ///< keeps the local values of its template
    void OnUpdateWindow() override {}

private:
    void KeepCacheTime(float) {}  // scripts may set it, without effect
    void OnOpening() override;
    void OnClosing() override;
    void OnClosed() override;

    Ref<XUIWindow> m_Owner;
    Ref<Transform> m_Parent;
    std::string m_ParentUIName;
};

}  // namespace halcyon
