#pragma once

#include <string>
#include <vector>

#include "framework/data/XDataList.h"
#include "ui/widget/XBaseComponentGroup.h"

namespace halcyon {

/// Marks a component that is no graphic but takes clicks like one.
struct IGraphicComponent {
    virtual ~IGraphicComponent() = default;
};

/// A fixed row of elements, each of which shows the item of a data list that has its index: a list's cell, a
/// node's title, a panel. What pointers do to the elements are events of the group.
class XUIGroup : public XBaseComponentGroup {
    HALCYON_CLASS(XUIGroup, XBaseComponentGroup)
public:
    void SetData(const Value& data) override;  ///< an XUIDataList or nothing
    Value GetData() override { return m_Data; }
    void Refresh() override { UpdateDisplay(); }
    Value GetUiParam() const { return m_Data ? m_Data->GetUiParam() : Value(); }  ///< of its data

    /// Only the elements that it has at its set-up are heard.
    void SetUIList(std::vector<Ref<Component>> elements);
    const std::vector<Ref<Component>>& GetUIList() const { return m_Elements; }
    int GetSize() const { return int(m_Elements.size()); }
    Ref<Component> GetUI(int index) const;
    Ref<Component> GetUI(const std::string& name) const;
    int GetIndex(const Ref<SceneObject>& object) const;
    void SetUIValue(int index, const Value& value);  ///< an Error outside the list
    void SetUIValue(const std::string& name, const Value& value);

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    XClickParam DescribeClick(const Ref<SceneObject>& object) override {
        return XClickParam(object, GetUiParam(), this);
    }
    virtual void UpdateDisplay();

private:
    std::vector<Ref<Component>> m_Elements;
    Ptr<XUIDataList> m_Data;
};

}  // namespace halcyon
