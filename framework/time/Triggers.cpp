#include "engine/object/ClassBuilder.h"

namespace halcyon {

// One class for each TriggerType. Scripts may name and make them; they have no behaviour.

class FrameTrigger final : public Counted {
    HALCYON_CLASS(FrameTrigger, Counted)
public:
    void Tick() {}
};
HALCYON_DESCRIBE(FrameTrigger) {
    type.Constructor<>().Method("Tick", &FrameTrigger::Tick);
}

#define HALCYON_TRIGGER(Class)           \
    class Class final : public Counted { \
        HALCYON_CLASS(Class, Counted)    \
    };                                   \
    HALCYON_DESCRIBE(Class) {            \
        type.Constructor<>();            \
    }

HALCYON_TRIGGER(DelayTrigger)
HALCYON_TRIGGER(NormalTrigger)
HALCYON_TRIGGER(OverTimeTrigger)
HALCYON_TRIGGER(TouchEndTrigger)

}  // namespace halcyon
