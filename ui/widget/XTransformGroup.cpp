/*
 * Holds a row of transforms that scripts read and write by index. SetSize makes the places,
 * SetItemAt fills them, and GetItemAt hands them out, null for a place still empty. Both item
 * methods go through Check first, so a bad index throws before the vector is touched.
 */
#include "engine/core/Count.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Places for code to put things at. An index outside them is an Error.
class XTransformGroup final : public XBaseComponent {
    HALCYON_CLASS(XTransformGroup, XBaseComponent)
public:
    void SetData(const Value& data) override;  ///< an Error: it has none
    int GetSize() const { return int(m_Places.size()); }
    // Assigning replaces the old places too: going from 3 to 5 leaves five empty ones, not three
    // full and two empty.
    void SetSize(int size) { m_Places.assign(std::size_t(SoundCount(size)), nullptr); }  ///< all empty
    Ref<Transform> GetItemAt(int index) const;
    void SetItemAt(int index, Ref<Transform> place);

    Ref<Transform> mapTrans;  ///< for scripts

private:
    void Check(int index) const;
    std::vector<Ref<Transform>> m_Places;
};

void XTransformGroup::Check(int index) const {
    // With 3 places, 0 to 2 pass, while -1 and 3 throw; with none, every index throws.
    if (index < 0 || index >= GetSize()) throw Error(ToString() + " has no place " + std::to_string(index));
}
void XTransformGroup::SetData(const Value&) {
    throw Error(ToString() + " takes no data");
}
Ref<Transform> XTransformGroup::GetItemAt(int index) const {
    Check(index);
    return m_Places[std::size_t(index)];
}
void XTransformGroup::SetItemAt(int index, Ref<Transform> place) {
    Check(index);
    m_Places[std::size_t(index)] = place;
}

HALCYON_DESCRIBE(XTransformGroup) {
    type.Setting("mapTrans", &XTransformGroup::mapTrans)
        .Setting("pointList", &XTransformGroup::m_Places)
        .Property("Size", &XTransformGroup::GetSize)
        .Method("SetSize", &XTransformGroup::SetSize)
        .Method("GetItemAt", &XTransformGroup::GetItemAt)
        .Method("SetItemAt", &XTransformGroup::SetItemAt);
}

}  // namespace halcyon
