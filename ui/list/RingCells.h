#pragma once

#include <vector>

#include "engine/ui/RectTransform.h"
#include "framework/data/XDataList.h"
#include "ui/list/XRingCell.h"

namespace halcyon {

/// What a ring list and a ring map have in common: a provider, and the cells that show its items. Cells are
/// copies of a template. One that is not needed is parked far outside, and the longest parked is taken first.
///
/// Taking, parking and filling a cell may run scripts, which may do anything to the list.
class RingCells {
public:
    /// Without a template the content's child "template" serves. What is missing is logged.
    void SetUp(const Component& owner, Ref<RectTransform> content, Ref<SceneObject> itemTemplate);
    RectTransform* GetTemplate() const { return m_Content ? m_Template.Get() : nullptr; }  ///< null: no cells

    /// The earlier provider stops being lazy, unless it comes again with a function that was set anew.
    void Bind(Ptr<XUIDataList> provider);
    void ReleaseSource();
    const Ptr<XUIDataList>& GetProvider() const { return m_Provider; }
    int CountItems() const { return m_Provider ? m_Provider->GetSize() : 0; }

    /// Active, and without an index. A new one goes to `onNew` before it is set up.
    Ref<XRingCell> Take(const Callback<void(XRingCell&)>& onNew);
    /// Gives it the index, its name, its place and its item. What goes wrong with the item is logged.
    void Show(const Ref<XRingCell>& cell, int index, Vector2 place);
    void Park(const Ref<XRingCell>& cell, bool staysActive);

private:
    Ref<XRingCell> Create(const Callback<void(XRingCell&)>& onNew);

    Ref<RectTransform> m_Content, m_Template;
    std::vector<Ref<XRingCell>> m_Parked;  // few: no more than one view needs
    Ptr<XUIDataList> m_Provider = Make<XUIDataList>();
    unsigned m_BoundSource = 0;
};

}  // namespace halcyon
