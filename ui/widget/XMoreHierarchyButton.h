#pragma once

#include "engine/controls/Button.h"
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
    // As if it had been clicked, but nobody is told. By name, its menu opens too; of several the last one
    // counts.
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
        bool isOpen = false;

        void Show(bool isSelected) const;
        void Open(bool opens);
    };
    void Scan(Transform& menu, int parent);
    void Choose(int item);

    std::vector<Item> m_Items;  // each before those of its menu
};

}  // namespace halcyon
