#include "ui/widget/XMoreHierarchyButton.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

template <class T>
Ref<T> FindPart(const Transform& button, std::string_view name) {
    const Ref<Transform> part = button.Find(name);
    return part ? part->GetComponent<T>() : nullptr;
}

}  // namespace

void XMoreHierarchyButton::Scan(Transform& menu, int parent) {
    for (Transform* child : std::vector(menu.Children())) {
        const Ref<Button> button = child->GetComponent<Button>();
        if (!button) continue;
        Hook(child->GetObject(), {WidgetEvent::Click});
        const Ref<XSubBtnParent> owner = child->GetComponent<XSubBtnParent>();
        m_Items.push_back({child, parent, owner ? owner->subBtnParent : nullptr, button,
                           FindPart<Image>(*child, "CheckMark"), FindPart<Image>(*child, "BackGround"),
                           FindPart<TweenAnimation>(*child, "Anim")});
        m_Items.back().Show(false);
        if (const Ref<Transform> inner = m_Items.back().menu) {
            inner->GetObject()->SetActive(false);
            Scan(*inner, int(m_Items.size()) - 1);
        }
    }
}

void XMoreHierarchyButton::Item::Show(bool isSelected) const {
    if (checkMark) checkMark->GetObject()->SetActive(isSelected);
    if (background) background->GetObject()->SetActive(!isSelected);
    button->SetTargetGraphic(isSelected ? checkMark : background);
}
void XMoreHierarchyButton::Item::Open(bool opens) {
    isOpen = opens;
    if (animation) opens ? animation->PlayForward() : animation->PlayBackward();
    menu->GetObject()->SetActive(opens);
}

void XMoreHierarchyButton::OnPointer(WidgetEvent event, const Ref<SceneObject>& object) {
    if (!HasCallback(event)) return;
    Raise(event, DescribeClick(object));
    Choose(object->GetTransform());
}

void XMoreHierarchyButton::Choose(const Ref<Transform>& button) {
    for (std::size_t i = 0; i < m_Items.size(); ++i)
        if (m_Items[i].transform == button) return Choose(int(i));
}

void XMoreHierarchyButton::ChooseByName(const std::string& name) {
    for (int i = int(m_Items.size()); i-- > 0;) {
        const Item& item = m_Items[std::size_t(i)];
        if (item.transform->GetObject()->GetName() != name) continue;
        if (item.parent >= 0 && !m_Items[std::size_t(item.parent)].isOpen)
            m_Items[std::size_t(item.parent)].Open(true);
        return Choose(i);
    }
}

void XMoreHierarchyButton::Choose(int chosen) {
    for (const Item& item : m_Items)
        item.Show(false);
    for (int i = chosen; i >= 0; i = m_Items[std::size_t(i)].parent)
        m_Items[std::size_t(i)].Show(true);
    Item& item = m_Items[std::size_t(chosen)];
    if (item.menu) item.Open(!item.isOpen);
}

HALCYON_DESCRIBE(XSubBtnParent) {
    type.Stored("subBtnParent", &XSubBtnParent::subBtnParent)
        .Property("subBtnParent", &XSubBtnParent::subBtnParent)
        .Property("ThisTrans", &XSubBtnParent::GetTransform);
}

HALCYON_DESCRIBE(XMoreHierarchyButton) {
    type.Method("OnSetStateBaseTrans", Overload<const Ref<Transform>&>(&XMoreHierarchyButton::Choose))
        .Method("OnSetStateBaseTrans", &XMoreHierarchyButton::ChooseByName);
}

}  // namespace halcyon
