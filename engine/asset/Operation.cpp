/*
 * Runs an operation as a chain of main thread posts, each doing one step and posting the next
 * until Step answers true.
 */
#include "engine/asset/Operation.h"

#include "engine/object/ClassBuilder.h"
#include "engine/platform/MainThread.h"

namespace halcyon {

void Operation::Begin() {
    // A Ref does not hold the operation, so letting go ends the chain.
    MainThread::Post([operation = Ref<Operation>(this)] {
        const Ptr<Operation> self = operation.Get();
        if (!self || self->m_IsDone) return;
        self->m_IsDone = self->Step(false);
        if (!self->m_IsDone) self->Begin();
    });
}

void Operation::Finish() {
    if (!m_IsDone) m_IsDone = Step(true);
}

HALCYON_DESCRIBE(Operation) {
    type.Property("isDone", &Operation::IsDone).Property("progress", &Operation::GetProgress);
}

}  // namespace halcyon
