/*
 * Turns a drop that the drag manager announces into a source and a target for the container's
 * callback. The source is looked up in the icon's own container, the target among this container's
 * icons at the finger's last place. Both lookups use a cached icon list, which Clean must empty
 * when icons change.
 */
#include "ui/drag/XDragContainer.h"

#include <cmath>

#include "engine/events/EventSystem.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "ui/drag/XDragIcon.h"
#include "ui/widget/PartList.h"

namespace halcyon {

namespace {

/// Its edges included.
bool IsUnderFinger(const XDragIcon& icon) {
    const RectTransform* rect = icon.GetTransform()->AsRect();
    // The list is cached, so an icon in it may have been hidden since.
    if (!rect || !icon.GetObject()->IsActiveInHierarchy()) return false;
    const auto point = EventSystem::FindLocalPoint(*rect, XDragManager::GetFingerPosition());
    const Rect area = rect->GetRect();
    return point && point->x >= area.x && point->x <= area.Right() && point->y >= area.y &&
           point->y <= area.Top();
}

}  // namespace

void XDragContainer::OnDestroyed() {
    if (m_DragObject) m_DragObject->Destroy();
}

void XDragContainer::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    m_OnDrop = {};
}

const std::vector<Ref<XDragIcon>>& XDragContainer::GetIcons() {
    // A filled list stays until Clean; an icon added in between gets index -1.
    if (m_Icons.empty()) m_Icons = GetObject()->GetComponentsInChildren<XDragIcon>();
    return m_Icons;
}

int XDragContainer::GetIconIndex(Ref<XDragIcon> icon) {
    return PartList::IndexOf(GetIcons(), [&](const XDragIcon& each) { return icon == &each; });
}

void XDragContainer::OnDrop(Ref<XDragIcon> icon) {
    // The same object serves each drop, so a callback that keeps it sees it change with the next
    // one.
    XDragParam& drop = *m_Drop;
    drop.fromDragIcon = icon;
    drop.fromContainer = icon ? icon->GetContainer() : nullptr;
    drop.fromIndex = drop.fromContainer ? drop.fromContainer->GetIconIndex(icon) : -1;
    drop.toContainer = this;
    // With the finger on none of these icons this is -1, and the callback still runs. GetIcons has
    // filled m_Icons by now, so the next line may index it.
    drop.toIndex = PartList::IndexOf(GetIcons(), &IsUnderFinger);
    drop.toDragIcon = drop.toIndex >= 0 ? m_Icons[std::size_t(drop.toIndex)] : nullptr;
    m_OnDrop(m_Drop);
}

HALCYON_DESCRIBE(XDragContainer) {
    type.Stored("m_DragGO", &XDragContainer::m_DragObject)
        .Stored("dragable", &XDragContainer::dragable)
        .Property("dragable", &XDragContainer::dragable)
        .Method("SetDropCallback", &XDragContainer::SetDropCallback)
        .Method("SetStartDragCallback", &XDragContainer::SetStartDragCallback)
        .Method("SetDragIcon", &XDragContainer::SetDragIcon)
        .Method("getDragIcon", &XDragContainer::getDragIcon)
        .Method("Clean", &XDragContainer::Clean)
        .Method("GetIconIndex", &XDragContainer::GetIconIndex);
}

}  // namespace halcyon
