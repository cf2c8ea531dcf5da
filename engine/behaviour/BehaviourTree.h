#pragma once

#include <string>
#include <vector>

#include "engine/asset/DataAsset.h"
#include "engine/object/Inline.h"
#include "engine/object/Ref.h"

namespace halcyon {

class BehaviourRunner;

enum class TaskStatus { Failure, Success, Running };

/// Names one of the integers that the actions of a running tree share. In content it is that name.
struct SharedInt {
    std::string name;
};

/// One step of a tree. Classes below it describe their stored fields; each runner works on copies of its own.
class BehaviourAction : public Counted {
    HALCYON_CLASS(BehaviourAction, Counted)
public:
    virtual void OnStart() {}  ///< each time its turn comes
    virtual TaskStatus OnUpdate() { return TaskStatus::Success; }

protected:
    int Get(const SharedInt& variable) const;

private:
    friend class BehaviourRunner;
    Ref<Object> m_Runner;
};

/// Actions that follow each other for as long as they succeed.
///
///     {"class": "BehaviourTree", "actions": [{"class": "MoveToPositionTask", "m_EntityId": "ID"}]}
class BehaviourTree : public DataAsset {
    HALCYON_CLASS(BehaviourTree, DataAsset)
public:
    std::vector<Inline<BehaviourAction>> actions;
};

template <>
struct FieldIo<SharedInt> : PlainFieldIo<SharedInt> {
    static void Read(SharedInt& field, const DataNode& data, FieldReader&) { field.name = data.ToText(); }
};

}  // namespace halcyon
