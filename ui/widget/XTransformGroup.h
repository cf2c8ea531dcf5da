#pragma once

#include "engine/core/Count.h"
#include "engine/scene/Transform.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Places for code to put things at. An index outside them is an Error.
class XTransformGroup final : public XBaseComponent {
    HALCYON_CLASS(XTransformGroup, XBaseComponent)
public:
    void SetData(const Value& data) override;  ///< an Error: it has none
    int GetSize() const { return int(m_Places.size()); }
    void SetSize(int size) { m_Places.assign(std::size_t(SoundCount(size)), nullptr); }  ///< all empty
    Ref<Transform> GetItemAt(int index) const;
    void SetItemAt(int index, Ref<Transform> place);

    Ref<Transform> mapTrans;  ///< for scripts

private:
    void Check(int index) const;
    std::vector<Ref<Transform>> m_Places;
};

}  // namespace halcyon
