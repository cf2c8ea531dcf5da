#include "ui/media/XIcon.h"

#include <utility>

#include "config/NamedResources.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "ui/pointer/PointerListeners.h"

namespace halcyon {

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
    const std::string name = data.IsNothing() ? std::string() : data.ToText();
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
