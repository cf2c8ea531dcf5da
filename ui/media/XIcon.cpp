#include <optional>
#include <utility>

#include "config/NamedResources.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "ui/pointer/PointerListeners.h"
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

void XIcon::OnInitComponent() {
    const Ref<Image> image = GetComponent<Image>();
    if (!image || !image->IsHittable()) return;
    Hook(GetObject(), {WidgetEvent::Click, WidgetEvent::Up, WidgetEvent::LongPress});
    XUIDragEventListener::Get(GetObject())->onDragCallback = {this, &XIcon::OnDrag};
}

void XIcon::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    m_DragCallback = {};
}

void XIcon::SetData(const Value& data) {
    InitComponent();
    const std::string name = data.ToString();
    if (std::exchange(m_IconName, name) == name) return;
    if (const Ref<Image> image = GetComponent<Image>())
        image->SetSprite(name.empty() ? nullptr : NamedResources::LoadSpriteByName(name));
}

void XIcon::OnDrag(Ref<SceneObject> object, Vector2 delta) {
    m_DragCallback(XClickParam(object, ToValue(delta)));
}

HALCYON_DESCRIBE(XIcon) {
    type.Method("SetDragCallback", &XIcon::SetDragCallback);
}

}  // namespace halcyon
