#include "ui/widget/XTransformGroup.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void XTransformGroup::Check(int index) const {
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
    type.Stored("mapTrans", &XTransformGroup::mapTrans)
        .Stored("pointList", &XTransformGroup::m_Places)
        .Property("mapTrans", &XTransformGroup::mapTrans)
        .Property("Size", &XTransformGroup::GetSize)
        .Method("SetSize", &XTransformGroup::SetSize)
        .Method("GetItemAt", &XTransformGroup::GetItemAt)
        .Method("SetItemAt", &XTransformGroup::SetItemAt);
}

}  // namespace halcyon
