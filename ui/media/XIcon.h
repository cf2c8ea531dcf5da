#pragma once

#include <optional>

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// An image that is set by a name of the source list. If the image can be hit, the icon takes clicks and also
/// drags, so a list does not scroll under it.
class XIcon final : public XBaseComponent {
    HALCYON_CLASS(XIcon, XBaseComponent)
public:
    void SetData(const Value& name) override;  ///< nothing clears it
    /// The parameter of what it hears is the way since the last event.
    void SetDragCallback(ClickCallback callback) { m_DragCallback = std::move(callback); }

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;

private:
    void OnDrag(Ref<SceneObject> object, Vector2 delta);

    std::optional<std::string> m_IconName;
    ClickCallback m_DragCallback;
};

}  // namespace halcyon
