#pragma once

#include "engine/object/Type.h"

struct lua_State;

namespace halcyon {

/// What begins every userdata of ours in the scripts: an object or a record.
struct ScriptThing {
    static const char kMark;

    explicit ScriptThing(const Type& type) : type(&type) {}
    bool IsRecord() const { return type->GetRecord() != nullptr; }
    /// The Object or the record; null when the object has gone.
    void* GetTarget();

    const void* mark = &kMark;  // tells ours from those of other libraries
    const Type* type;
};

struct ObjectThing : ScriptThing {
    /// A script keeps counted objects alive, but not those of the scene.
    explicit ObjectThing(Object& object)
        : ScriptThing(object.GetType()),
          object(&object),
          held(object.IsCounted() ? static_cast<Counted*>(&object) : nullptr) {
        if (held) held->AddHolder();
    }

    Ref<Object> object;
    Counted* held;
};

struct RecordThing : ScriptThing {
    using ScriptThing::ScriptThing;
    void* GetRecord() { return this + 1; }
};

inline void* ScriptThing::GetTarget() {
    return IsRecord() ? static_cast<RecordThing*>(this)->GetRecord()
                      : static_cast<ObjectThing*>(this)->object.Target();
}

/// The thing at an index of the stack, or null.
ScriptThing* ThingAt(lua_State* lua, int index);

}  // namespace halcyon
