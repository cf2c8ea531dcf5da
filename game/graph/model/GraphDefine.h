#pragma once

#include <string>

#include "engine/object/Type.h"

namespace halcyon {

/// Below 100 they carry the flow, above it values. A plot's flow knows only the first three.
HALCYON_ENUM(PortType, None, EnterPort, OutPort, SubOutPort, YesPort, NoPort, RepeatPort, ParallelPort,
             ActionPort, PropInPort = 101, PropOutPort)

HALCYON_ENUM(PortBigType, None, SequenceControl, PropertyPass)

HALCYON_ENUM(SlotDirection, Input, Output)

HALCYON_ENUM(PropertyType, String = 1, Bool, Int, Vector3, Enum, Context, Float, Composite = 101, EnumObject,
             ListEnumObject, ListObject, FlowControl = 1001)

class PropertyUtil {
    HALCYON_PLAIN(PropertyUtil)

    /// Its value lies in its children.
    static bool IsCompositeType(PropertyType type) {
        return type >= PropertyType::Composite && type <= PropertyType::ListObject;
    }
    static bool IsListType(PropertyType type) {
        return type == PropertyType::ListEnumObject || type == PropertyType::ListObject;
    }
    static bool IsSimpleType(PropertyType type) { return !IsCompositeType(type); }
};

// A number without a name answers its digits.
std::string NameOf(PortType type);
std::string NameOf(PropertyType type);

/// Counts one level of a walk down the children of properties, which a script can make their own ancestors.
class PropertyDepth {
public:
    PropertyDepth();  ///< an Error where it gets too deep
    ~PropertyDepth() { --s_Depth; }
    PropertyDepth(const PropertyDepth&) = delete;
    PropertyDepth& operator=(const PropertyDepth&) = delete;

private:
    static inline int s_Depth = 0;
};

}  // namespace halcyon
