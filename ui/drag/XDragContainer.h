#pragma once

#include <vector>

#include "ui/drag/XDragManager.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// The icons below it. It tells when one of them is lifted, and while it is enabled it hears of every drop,
/// with the icon of its own under the finger. What a drop means is up to the script.
class XDragContainer final : public XBaseComponent {
    HALCYON_CLASS(XDragContainer, XBaseComponent)
public:
    using Notice = Callback<void(Ptr<XDragParam> drag)>;
    void SetDropCallback(Notice callback) { m_OnDrop = std::move(callback); }
    void SetStartDragCallback(Notice callback) { m_OnStart = std::move(callback); }
    void CallStartDragCallback(Ptr<XDragParam> drag) { m_OnStart(std::move(drag)); }

    /// What floats in place of a copy of the icon. It ends with the container.
    void SetDragIcon(Ref<SceneObject> object) { m_DragObject = object; }
    const Ref<SceneObject>& getDragIcon() const { return m_DragObject; }

    int GetIconIndex(Ref<XDragIcon> icon);
    void Clean() { m_Icons.clear(); }  ///< after icons have come or gone

    bool dragable = true;

protected:
    void OnEnabled() override { XDragManager::AddDropCallback({this, &XDragContainer::OnDrop}); }
    void OnDisabled() override { XDragManager::RemoveDropCallback({this, &XDragContainer::OnDrop}); }
    void OnDestroyed() override;
    void OnDestroyComponent() override;

private:
    const std::vector<Ref<XDragIcon>>& GetIcons();
    void OnDrop(Ref<XDragIcon> icon);

    Ref<SceneObject> m_DragObject;
    std::vector<Ref<XDragIcon>> m_Icons;  // those that were active when they were first needed
    Ptr<XDragParam> m_Drop = Make<XDragParam>();
    Notice m_OnDrop, m_OnStart;
};

}  // namespace halcyon
