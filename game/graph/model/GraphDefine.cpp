/*
 * Turns enum values of the graph model into names, falling back to digits, and limits how deep
 * recursive walks over properties may go.
 */
#include "game/graph/model/GraphDefine.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

namespace {

constexpr int kDeepestProperty = 64;

std::string NameIn(const Type& type, int number) {
    const std::string* name = type.FindNameOf(number);
    return name ? *name : Text::From(number);
}

}  // namespace

std::string NameOf(PortType type) {
    return NameIn(TypeOf<PortType>(), int(type));
}
std::string NameOf(PropertyType type) {
    return NameIn(TypeOf<PropertyType>(), int(type));
}

PropertyDepth::PropertyDepth() {
    // Thrown before the count goes up: a constructor that throws gets no destructor call, so
    // s_Depth stays balanced. The 65th nested level fails.
    if (s_Depth == kDeepestProperty) throw Error("The properties of a node are nested too deeply");
    ++s_Depth;
}

HALCYON_EXTEND(PropertyType) {
    type.Range(0, 0);  // none yet, or a name that is not listed
}

HALCYON_DESCRIBE(PropertyUtil) {
    type.Method("IsCompositeType", &IsCompositeType)
        .Method("IsListType", &IsListType)
        .Method("IsSimpleType", &IsSimpleType);
}

}  // namespace halcyon
