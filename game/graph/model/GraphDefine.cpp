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
    if (s_Depth == kDeepestProperty) throw Error("The properties of a node are nested too deeply");
    ++s_Depth;
}

HALCYON_DESCRIBE_PLAIN(PortType) {
    using enum PortType;
    type.Name("None", None)
        .Name("EnterPort", EnterPort)
        .Name("OutPort", OutPort)
        .Name("SubOutPort", SubOutPort)
        .Name("YesPort", YesPort)
        .Name("NoPort", NoPort)
        .Name("RepeatPort", RepeatPort)
        .Name("ParallelPort", ParallelPort)
        .Name("ActionPort", ActionPort)
        .Name("PropInPort", PropInPort)
        .Name("PropOutPort", PropOutPort);
}

HALCYON_DESCRIBE_PLAIN(PortBigType) {
    using enum PortBigType;
    type.Name("None", None).Name("SequenceControl", SequenceControl).Name("PropertyPass", PropertyPass);
}

HALCYON_DESCRIBE_PLAIN(SlotDirection) {
    type.Name("Input", SlotDirection::Input).Name("Output", SlotDirection::Output);
}

HALCYON_DESCRIBE_PLAIN(PropertyType) {
    using enum PropertyType;
    type.Name("String", String)
        .Name("Bool", Bool)
        .Name("Int", Int)
        .Name("Vector3", Vector3)
        .Name("Enum", Enum)
        .Name("Context", Context)
        .Name("Float", Float)
        .Name("Composite", Composite)
        .Name("EnumObject", EnumObject)
        .Name("ListEnumObject", ListEnumObject)
        .Name("ListObject", ListObject)
        .Name("FlowControl", FlowControl)
        .Range(0, 0);  // none yet, or a name that is not listed
}

HALCYON_DESCRIBE(PropertyUtil) {
    type.Method("IsCompositeType", &IsCompositeType)
        .Method("IsListType", &IsListType)
        .Method("IsSimpleType", &IsSimpleType);
}

}  // namespace halcyon
