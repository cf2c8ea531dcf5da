#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Loading that takes a while. Ask it once a frame, or wait for it in a routine:
///
///     co_await Wait::Until([loading] { return loading->IsDone(); });
///
/// Workers read and decode; the main thread makes the objects, in a later frame and never inside the call
/// that started it. Letting go of it stops it.
class Operation : public Counted {
    HALCYON_CLASS(Operation, Counted)
public:
    bool IsDone() const { return m_IsDone; }
    virtual float GetProgress() const { return m_IsDone ? 1.0f : 0.0f; }  ///< 0…1

protected:
    /// From the next frame on, Step is called once a frame until it answers that it is done.
    void Begin();
    /// `now`: somebody needs the result, so wait for the workers.
    virtual bool Step([[maybe_unused]] bool now) { return true; }
    void Finish();

private:
    bool m_IsDone = false;
};

}  // namespace halcyon
