#include "engine/object/ClassBuilder.h"

namespace halcyon {

// Names that scripts may use. They decide nothing: conditions are the scripts' own, see ConditionFacade.

class Condition final : public Counted {
    HALCYON_CLASS(Condition, Counted)
public:
    void Test() {}
};

class ConditionContext final : public Counted {
    HALCYON_CLASS(ConditionContext, Counted)
};

class ConditionTest {
    HALCYON_PLAIN(ConditionTest)

    static bool Test(int, const Ptr<ConditionContext>&) { return false; }
};

HALCYON_DESCRIBE(Condition) {
    type.Constructor<>().Method("Test", &Condition::Test);
}
HALCYON_DESCRIBE(ConditionContext) {
    type.Constructor<>();
}
HALCYON_DESCRIBE(ConditionTest) {
    type.Method("Test", &ConditionTest::Test);
}

}  // namespace halcyon
