#include "engine/asset/Operation.h"

#include "engine/object/ClassBuilder.h"
#include "engine/platform/MainThread.h"

namespace halcyon {

void Operation::Begin() {
    MainThread::Post([self = Ptr<Operation>(this)] {
        if (!self->m_IsDone) self->m_IsDone = self->Step(false);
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
