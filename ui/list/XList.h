#pragma once

#include <vector>

#include "ui/list/XSelectionList.h"

namespace halcyon {

struct IXToggle;
class XListCellModifyer;
class XListTween;

/// A widget for each item, all of them alive; the layout group of its object sets them out. They are copies
/// of a template. A list whose own template places items is static: it hides none.
class XList : public XSelectionList {
    HALCYON_CLASS(XList, XSelectionList)
public:
    void SetData(const Value& provider) override;  ///< an XUIDataList or nothing
    Ptr<XUIDataList> GetProvider() const override { return m_Provider; }
    void Refresh() override;

    int GetSize() const { return int(m_Items.size()); }  ///< of widgets, the hidden ones included
    Ref<XBaseComponent> GetItemAt(int index) override;
    int FindIndexDeep(const Ref<SceneObject>& object) const;  ///< of the item that holds the object, or -1
    void SetUIList(std::vector<Ref<XBaseComponent>> items);
    const Ref<SceneObject>& GetTemplate() const { return m_Template; }

    void SetMultiSelectIndex(int index, bool add);
    bool GetMultiSelectState(int index) const { return IsListed(index); }
    Value GetSelectItemParam() { return GetItemParamAt(m_SelectIndex); }
    void SetSelectedTopmost(bool enabled) override { m_IsSelectedTopmost = enabled; }

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    void OnPartEvent(WidgetEvent event, const XClickParam& click) override;
    void ShowSelection() override;
    void OnSelectionMoved(int to, int from) override;

private:
    void Bind(XBaseComponent& item);
    Ref<XBaseComponent> MakeItem();
    void UpdateDisplay();
    void OnToggle(Ref<IXToggle> pressed);
    int IndexOf(const Object* item) const;

    Ref<SceneObject> m_Template;
    std::vector<Ref<XBaseComponent>> m_Items;
    Ref<XListTween> m_Effect;  // kept for templates
    Ref<XListCellModifyer> m_Modifier;
    Ptr<XUIDataList> m_Provider = Make<XUIDataList>();
    unsigned m_Display = 0;  // moves on with each update, so that one inside another ends the outer one
    bool m_IsStatic = false, m_IsSelectedTopmost = false, m_HasComplained = false;
};

}  // namespace halcyon
