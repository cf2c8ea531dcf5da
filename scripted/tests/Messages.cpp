/*
 * Provides Lua tests with one filled server message as the global `enter`, covering nested
 * messages, a repeated field, a map and numbers at the edge of their range.
 */
#include "api/client/scene_aoi.pb.h"
#include "framework/tests/ScriptTest.h"
#include "protocol/Protocol.h"
#include "scripted/messages/ScriptMessage.h"

namespace halcyon::test {
namespace {

/// A message of the server, for scripts to read: `enter`.
class ScriptMessageTest : public ScriptTest {
protected:
    void SetUp() override {
        ScriptTest::SetUp();
        auto enter = std::make_shared<api::scene::AOICreatureDetail>();
        enter->set_force_id(-7);
        // The largest unsigned 64-bit number, which does not fit a signed Lua integer.
        enter->mutable_summary()->mutable_aoimovenotify()->set_id(~0ull);
        enter->mutable_summary()->mutable_aoimovenotify()->set_speed(1.5f);
        // Two entries with different ids show that lists count from 0: the first is 11, the second
        // 12.
        enter->add_buff()->set_element_id(11);
        enter->add_buff()->set_element_id(12);
        (*enter->mutable_common_state_summary()->mutable_player_state())[~0ull] = 6;
        // Filled completely before this, because scripts take a wrapped message as unchanging.
        m_State->SetGlobal("enter", Make<ScriptMessage>(std::move(enter)));
    }
};
HALCYON_LUA_FIXTURE(ScriptMessageTest);

}  // namespace
}  // namespace halcyon::test
