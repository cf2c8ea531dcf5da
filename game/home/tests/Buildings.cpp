/*
 * Gives the Lua tests a fixture that clears the yard module before the common teardown runs.
 */
#include "game/home/yard/YardModule.h"
#include "game/play/tests/PlayTest.h"

namespace halcyon::test {
namespace {

class BuildingTest : public PlayTest {
protected:
    void TearDown() override {
        Module<YardModule>()->Clear();
        PlayTest::TearDown();
    }
};
HALCYON_LUA_FIXTURE(BuildingTest);

}  // namespace
}  // namespace halcyon::test
