/*
 * Makes counted objects whose class is known only at run time, named by the data or taken from an
 * existing object, and then fills their stored fields through their Type.
 */
#include "engine/object/Inline.h"

namespace halcyon {

Ptr<Counted> ReadObject(const Type& base, const DataNode& data, FieldReader& reader) {
    const DataNode name = data.Find("class");
    if (!name) throw Error("\"class\" is missing");
    const Type* type = Type::Find(name.ToText());
    if (!type || !type->IsA(base) || !type->CanCreate())
        throw Error("there is no " + std::string(base.GetName()) + " of the class " +
                    std::string(name.ToText()));
    // Held before the fields are read, so that an Error from ReadFields releases the half-filled
    // object.
    const Ptr<Counted> object = static_cast<Counted*>(type->Create());
    ReadFields(*type, static_cast<Object*>(object.Get()), data, reader, "class");
    return object;
}

Ptr<Counted> CopyObject(const Counted& original, FieldCopier* copier) {
    struct Keeper final : FieldCopier {
        Object* Translate(Object* target) override { return target; }
    } keeper;
    const Ptr<Counted> copy = static_cast<Counted*>(original.GetType().Create());
    // Both sides are passed as Object, the base from which FieldOffset counts.
    CopyFields(original.GetType(), static_cast<Object*>(copy.Get()), static_cast<const Object*>(&original),
               copier ? *copier : keeper);
    return copy;
}

}  // namespace halcyon
