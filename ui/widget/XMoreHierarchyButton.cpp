#include "engine/controls/Button.h"
#include "engine/object/ClassBuilder.h"
#include "engine/tween/TweenAnimation.h"
#include "engine/ui/Image.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// On a menu button that opens a menu of its own.
class XSubBtnParent final : public Component {
    HALCYON_CLASS(XSubBtnParent, Component)
public:
    Ref<Transform> subBtnParent;  ///< holds the buttons of that menu
};

/// A menu of buttons below its object, which may open menus of their own. The one that was clicked last is
/// selected, and so are those that lead to it.
///
/// Each button shows its child "CheckMark" while it is selected and "BackGround" while it is not, and plays
/// "Anim", if it has one, as its menu opens and closes.
class XMoreHierarchyButton final : public XBaseComponent {
    HALCYON_CLASS(XMoreHierarchyButton, XBaseComponent)
public:
    // As if it had been clicked, but nobody is told. By name, its menu opens too; the last of several counts.
    void Choose(const Ref<Transform>& button);
    void ChooseByName(const std::string& name);

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override { Scan(*GetTransform(), -1); }
    void OnPointer(WidgetEvent event, const Ref<SceneObject>& object) override;

private:
    struct Item {
        Ref<Transform> transform;
        int parent;  // the one whose menu it is in, or -1
        Ref<Transform> menu;
        Ref<Button> button;
        Ref<Image> checkMark, background;
        Ref<TweenAnimation> animation;

        bool IsOpen() const { return menu && menu->GetObject()->IsActiveSelf(); }
        void Show(bool isSelected) const;
        void Open(bool opens) const;
    };
    void Scan(Transform& menu, int parent);
    void Choose(int item);

    std::vector<Item> m_Items;  // each before those of its menu
};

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
    if (button) button->SetTargetGraphic(isSelected ? checkMark : background);
}
void XMoreHierarchyButton::Item::Open(bool opens) const {
    if (animation) opens ? animation->PlayForward() : animation->PlayBackward();
    menu->GetObject()->SetActive(opens);
}

void XMoreHierarchyButton::OnPointer(WidgetEvent event, const Ref<SceneObject>& object) {
    if (!HasCallback(event)) return;
    Raise(event, DescribeClick(object));
    if (object) Choose(object->GetTransform());
}

void XMoreHierarchyButton::Choose(const Ref<Transform>& button) {
    for (std::size_t i = 0; i < m_Items.size(); ++i)
        if (m_Items[i].transform == button) return Choose(int(i));
}

void XMoreHierarchyButton::ChooseByName(const std::string& name) {
    for (int i = int(m_Items.size()); i-- > 0;) {
        const Item& item = m_Items[std::size_t(i)];
        if (!item.transform || item.transform->GetObject()->GetName() != name) continue;
        if (item.parent >= 0 && !m_Items[std::size_t(item.parent)].IsOpen())
            m_Items[std::size_t(item.parent)].Open(true);
        return Choose(i);
    }
}

void XMoreHierarchyButton::Choose(int chosen) {
    for (const Item& item : m_Items)
        item.Show(false);
    for (int i = chosen; i >= 0; i = m_Items[std::size_t(i)].parent)
        m_Items[std::size_t(i)].Show(true);
    const Item& item = m_Items[std::size_t(chosen)];
    if (item.menu) item.Open(!item.IsOpen());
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
